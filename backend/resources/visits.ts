import type { SeriesScope } from '../../src/model/visit/VisitRecord'
import { startTimer, stopTimer } from '../../src/common/clock'
import type { Backend, Call } from '../backend'
import { illegal, unknown } from '../refusal'
import { office, planning, staff } from '../roles'
import { type Body, idFrom, idsFrom, listFrom, recordFrom } from '../wire'
import { checkNewOverlaps } from '../visits/checks'
import { allocate, checkDeletion, release, saveWhole, visitMeant } from '../visits/officeSaves'
import { saveDocumentation } from '../visits/queuedSaves'
import { deleteInSeries } from '../visits/seriesChanges'
import { isTask } from '../visits/Visit'

const scopeOf = ({ updateRecurrence: scope }: Call['query']): SeriesScope | undefined =>
  scope === 'ONLY_THIS' || scope === 'ALL_RECURRING' ? scope : undefined

/** Planning visits, and the queued saves of the carers who make them. */
export function visits({ route, visits, store, app, everyMinute }: Backend) {
  for (const path of ['visits', 'api/v2/visits']) {
    route('POST', path, office, ({ body, query, person }) => {
      const sent = { ...recordFrom<Body>(body), id: null }
      return visits.record(saveWhole(visits, sent, scopeOf(query), person))
    })

    /** Saves all visits or none. A list can't ask about series, so without a scope each visit is changed alone. */
    route('PUT', path, office, ({ body, query, person }) => {
      const scope = scopeOf(query) ?? 'ONLY_THIS'
      const saved = listFrom(body).map((entry) => {
        const sent = recordFrom<Body>(entry)
        return { before: visitMeant(visits, sent), after: saveWhole(visits, sent, scope, person) }
      })
      if (query.checkAllFirst === 'true' || query.allowOverlap === 'false') {
        for (const { before, after } of saved) if (before) checkNewOverlaps(visits, after, before)
      }
      return visits.records(saved.map(({ after }) => visits.known(after.id)))
    })

    route('DELETE', `${path}/:id`, office, ({ params, query }) =>
      deleteInSeries(visits, visits.known(idFrom(params.id)), scopeOf(query)),
    )
  }

  route('PUT', 'api/v2/visits/:id', office, ({ params, body, query, person }) => {
    const sent = { ...recordFrom<Body>(body), id: params.id }
    return visits.record(saveWhole(visits, sent, scopeOf(query), person))
  })

  route('PUT', 'visits/:id', staff, ({ params, body, person }) => {
    const id = idFrom(params.id)
    if (id === null) throw illegal('The visit has no id')
    const sent = { ...recordFrom<Body>(body), id }
    const visit = visits.get(id)
    if (visit && isTask(visit) && person.role !== 'ROLE_CARER') {
      return visits.record(saveWhole(visits, sent, 'ONLY_THIS', person))
    }
    const saved = saveDocumentation(visits, id, sent, person)
    return saved && visits.record(saved)
  })

  route('POST', 'api/v2/visits/delete', office, ({ body, query }) => {
    const sent = recordFrom<Body>(body)
    const visit = visitMeant(visits, sent)
    if (!visit) throw unknown(2019, 'There is no such visit')
    checkDeletion(visits, visit, sent)
    deleteInSeries(visits, visit, scopeOf(query))
  })

  route('PUT', 'api/v2/visits/allocate', office, ({ body, person }) =>
    visits.record(allocate(visits, recordFrom<Body>(body), person)),
  )
  route('PUT', 'api/v2/visits/release/:id', office, ({ params, body, person }) =>
    visits.record(release(visits, idFrom(params.id), person, recordFrom<Body>(body ?? {}))),
  )
  route('PUT', 'api/v2/visits/releaseVisits', planning, ({ body, person }) =>
    visits.records(idsFrom(body).map((id) => release(visits, id, person))),
  )

  const reports = () => store.transaction(() => visits.finishReports())
  let timer: unknown
  visits.onSaved(({ visit, before }) => {
    if (visit.status !== 'OK' || before?.status === 'OK') return
    stopTimer(timer)
    timer = startTimer(reports, 4000)
  })
  everyMinute(() => visits.finishReports())
  app.addHook('onClose', async () => stopTimer(timer))
}
