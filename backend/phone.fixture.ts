import type { VisitRecord } from '../src/model/visit/VisitRecord'
import { emptyUser } from './people'
import { testOrganisation } from './visits/organisation.fixture'

/** The back end of simulated phones: carers and visits under numbers that the simulation chooses. */
export async function phoneOrganisation() {
  const { as, backend, ids, plan } = testOrganisation()
  const { app, clients, people, visits } = backend
  const { id: _, ...planned } = visits.table.get((await plan('2026-06-18 10:00')).id)!
  let edited: VisitRecord | null = null
  return {
    client: ids.client,

    addCarer(id: number) {
      const person = { ...emptyUser(), firstnames: 'Carer', lastname: String(id), certifications: [] }
      const account = { role: 'ROLE_CARER' as const, username: `carer${id}`, secret: null, expired: false }
      people.accounts.insert({ ...account, id, person })
    },

    addVisit(id: number, [main, ...additionalUsers]: number[], plannedStartTime: number) {
      const times = { plannedStartTime, plannedEndTime: plannedStartTime + 1 }
      visits.table.insert({ ...planned, ...times, id, nurse_id: main ?? null })
      visits.plant({ ...visits.table.get(id)!, additionalUsers })
    },

    /** The office changes a visit. */
    change(id: number, values: Partial<VisitRecord>) {
      const visit = visits.table.get(id)!
      visits.save({ ...visit, ...(values as object) }, visit, people.accounts.get(ids.manager)!)
    },

    /** The office gives a visit to others, or to nobody; who is at work there stays, in whatever place. */
    async give(id: number, carers: number[]) {
      const visit = (await as('manager').get(`visits/${id}`)).body as VisitRecord
      const parts = [{ nurseId: visit.nurse_id, status: visit.status }, ...visit.additionalNurseActivities]
      const atWork = parts.filter(({ status }) => status !== 'NOT_STARTED')
      const all = new Set([...carers, ...atWork.map(({ nurseId }) => nurseId!)])
      const [nurse_id = null, ...additionalUsers] = all
      await as('manager').put(`api/v2/visits/${id}`, { ...visit, nurse_id, additionalUsers })
    },

    /** Somebody in the office opens a visit, or saves the one that was opened earlier. */
    async edit(id: number, text: string) {
      const copy = edited
      edited = copy ? null : ((await as('manager').get(`visits/${id}`)).body as VisitRecord)
      if (copy) await as('manager').put(`api/v2/visits/${copy.id}`, { ...copy, description: text })
    },

    visit: (id: number) => visits.table.get(id) as VisitRecord | undefined,
    notes: () => clients.notes.all().map(({ note }) => note),

    /** What the back end answers to one of its carers. */
    async ask(carer: number, method: string, path: string, body?: string) {
      const { statusCode, payload } = await app.inject({
        method: method as 'GET',
        url: `/${path}`,
        headers: { as: String(carer), 'content-type': 'application/json' },
        payload: body,
      })
      return { status: statusCode, body: payload }
    },
  }
}
