import type { Backend, Person } from '../backend'
import { asId, asText, kept, readFields } from '../fields'
import { illegal, unknown } from '../refusal'
import { office, planning } from '../roles'
import { readFrequency } from '../series'
import { idFrom, instantFrom, rangeOf } from '../wire'
import type { StoredSlot } from '../workTime'
import { dayOf, startOfDay } from '../zone'

/** Planned working time. */
export function workSlots({ route, workTime, people, organisation, now }: Backend) {
  function read<T extends Partial<StoredSlot>>(body: unknown, stored: T, person: Person) {
    const slot = readFields<Partial<StoredSlot>>(body, stored, {
      nurseId: asId,
      slotStartTime: (value) => instantFrom(value) ?? undefined,
      slotEndTime: (value) => instantFrom(value) ?? undefined,
      frequency: (value) => asText(value) || null,
      seriesStartTime: instantFrom,
      seriesEndTime: instantFrom,
      id: kept,
      rootId: kept,
      revisionTimestamp: kept,
      revisionUserId: kept,
    })
    const { slotStartTime: start, slotEndTime: end, frequency = null, seriesEndTime = null } = slot
    if (!people.isCarer(slot.nurseId)) throw illegal('There is no such carer')
    if (!start || !end || end <= start) throw illegal('The working time must end after its start')
    const { zone } = organisation
    const firstDay = readFrequency(frequency) ? startOfDay(dayOf(start, zone), zone) : null
    return {
      ...(slot as T & StoredSlot),
      frequency,
      seriesStartTime: slot.seriesStartTime ?? firstDay,
      seriesEndTime,
      rootId: null,
      revisionTimestamp: Math.max(now(), (stored.revisionTimestamp ?? 0) + 1),
      revisionUserId: person.id,
    }
  }

  route('GET', 'api/v2/workSlots/:start/:end', office, ({ params }) => ({
    workSlots: workTime.slotsBetween(...rangeOf(params)),
  }))
  route('POST', 'workslots', planning, ({ body, person }) => workTime.slots.insert(read(body, {}, person)).id)
  route('PUT', 'workslots/:id', planning, ({ params, body, person }) => {
    const stored = workTime.slots.get(idFrom(params.id))
    if (!stored) throw unknown(2000, 'There is no such working time')
    return workTime.slots.update(read(body, stored, person))
  })
}
