import { TIME_HOUR, TIME_MINUTE } from '../src/common/constants'
import type { VisitRecord } from '../src/model/visit/VisitRecord'
import { emptyUser } from './people'
import { testOrganisation } from './visits/organisation.fixture'

/** A back end for simulated phones, with carers and visits under ids that the simulation chooses. */
export async function phoneOrganisation() {
  const { as, backend, ids, plan } = testOrganisation()
  const { app, clients, people, visits, workTime } = backend
  const { id: _, ...planned } = visits.table.get((await plan('2026-06-18 10:00')).id)!
  const timesAt = (start: number) => {
    const slot = { slotStartTime: start, slotEndTime: start + TIME_MINUTE, duration: 1 }
    const recurrenceInfo = { ...planned.recurrenceInfo, ...slot }
    return { plannedStartTime: start, plannedEndTime: start + 1, recurrenceInfo }
  }
  let edited: VisitRecord | undefined
  return {
    client: ids.client,

    /** The carer works on that day. */
    async addCarer(id: number, day: number) {
      const person = { ...emptyUser(), firstnames: 'Carer', lastname: String(id), certifications: [] }
      const account = { role: 'ROLE_CARER' as const, username: `carer${id}`, secret: null, expired: false }
      people.accounts.insert({ ...account, id, person })
      const [slotStartTime, slotEndTime] = [day + 8 * TIME_HOUR, day + 16 * TIME_HOUR]
      await as('manager').post('workslots', { nurseId: id, slotStartTime, slotEndTime, frequency: null })
    },

    addVisit(id: number, [main, ...additionalUsers]: number[], start: number) {
      visits.table.insert({ ...planned, ...timesAt(start), id, nurse_id: main ?? null })
      visits.plant({ ...visits.table.get(id)!, additionalUsers })
    },

    /** The office changes a visit's instructions, or moves it. Nobody can move one that has begun. */
    async change(id: number, change: { description: string } | { start: number }) {
      if (!visits.get(id)) return
      const { body } = await as('manager').get(`visits/${id}`)
      const values = 'start' in change ? timesAt(change.start) : change
      await as('manager').put(`api/v2/visits/${id}`, { ...body, ...values })
    },

    /** The office changes a visit's carers. Those already at work stay, as main or additional carers. */
    async give(id: number, carers: number[]) {
      if (!visits.get(id)) return
      const visit = (await as('manager').get(`visits/${id}`)).body as VisitRecord
      const parts = [{ nurseId: visit.nurse_id, status: visit.status }, ...visit.additionalNurseActivities]
      const atWork = parts.filter(({ status }) => status !== 'NOT_STARTED')
      const all = new Set([...carers, ...atWork.map(({ nurseId }) => nurseId!)])
      const [nurse_id = null, ...additionalUsers] = all
      await as('manager').put(`api/v2/visits/${id}`, { ...visit, nurse_id, additionalUsers })
    },

    /** Somebody in the office opens a visit, or changes the one opened earlier. Returns the id of a changed visit. */
    async edit(id: number, change: Partial<VisitRecord> | 'delete') {
      const copy = edited
      edited = copy ? undefined : visits.get(id) && visits.record(visits.known(id))
      if (!copy) return undefined
      const { put, post } = as('manager')
      const parts = [copy, ...copy.additionalNurseActivities]
      if (change === 'delete') {
        // A visit that took place stays.
        if (parts.every(({ status }) => status === 'NOT_STARTED')) await post('api/v2/visits/delete', copy)
      } else {
        const notes = [copy.notes, change.notes].filter(Boolean).join('\n')
        await put(`api/v2/visits/${copy.id}`, { ...copy, ...change, notes })
      }
      return copy.id!
    },

    visit: (id: number) => visits.table.get(id) as VisitRecord | undefined,
    isDeleted: (id: number) => !visits.get(id),
    workShifts: (carer: number) => workTime.shifts.where('nurseId = ?', carer).map(({ notes }) => notes),
    notes: () => clients.notes.all().map(({ note }) => note),

    /** Sends a request as one of the carers. */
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
