import type { Backend, Person } from '../backend'
import { asId, asText, kept, readFields } from '../fields'
import { illegal, unknown } from '../refusal'
import { office, planning } from '../roles'
import { daysOf, readFrequency } from '../series'
import { idFrom, instantFrom, rangeOf } from '../wire'
import type { StoredSlot } from '../workTime'
import { dayOf, instantOf, localTime, startOfDay } from '../zone'

/** From one midnight to the second after it. A wrong year in the end would count as work each day until then. */
const longest = 49 * 3_600_000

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
    if (!start || !end || end <= start || end - start > longest)
      throw illegal('The working time must end after its start, on the next day at the latest')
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
  const find = (id: string | undefined) => {
    const stored = workTime.slots.get(idFrom(id))
    if (!stored) throw unknown(2000, 'There is no such working time')
    return stored
  }

  /** The same clock times on the first day from `day` on that the repetition names. */
  function beginningFrom<T extends StoredSlot>(slot: T, day: number): T {
    const { zone } = organisation
    const [start, end] = [localTime(slot.slotStartTime, zone), localTime(slot.slotEndTime, zone)]
    const frequency = readFrequency(slot.frequency)
    const anchor = Math.min(dayOf(slot.seriesStartTime ?? slot.slotStartTime, zone), day)
    const first = frequency ? daysOf(frequency, anchor, day).next().value! : day
    return {
      ...slot,
      slotStartTime: instantOf({ ...start, day: first }, zone),
      slotEndTime: instantOf({ day: first + end.day - start.day, time: end.time }, zone),
    }
  }

  /**
   * From which day on a change to a repeating working time holds, today when nothing is said. The weeks before stay as they
   * were: the pay is checked by them. Null: there are none.
   */
  function splitAt({ frequency, slotStartTime }: StoredSlot, from: string | undefined) {
    const { zone } = organisation
    const day = dayOf(instantFrom(from) ?? now(), zone)
    return frequency && day > dayOf(slotStartTime, zone) ? day : null
  }

  const endBefore = (slot: StoredSlot, day: number, person: Person) => {
    const seriesEndTime = startOfDay(day, organisation.zone)
    workTime.slots.update({
      ...slot,
      // One that was over before stays so.
      seriesEndTime: Math.min(slot.seriesEndTime ?? Infinity, seriesEndTime),
      revisionTimestamp: Math.max(now(), (slot.revisionTimestamp ?? 0) + 1),
      revisionUserId: person.id,
    })
  }

  route('POST', 'workslots', planning, ({ body, person }) => {
    const slot = read(body, {}, person)
    return workTime.slots.insert(beginningFrom(slot, dayOf(slot.slotStartTime, organisation.zone))).id
  })
  route('PUT', 'workslots/:id', planning, ({ params, query, body, person }) => {
    const stored = find(params.id)
    const slot = read(body, stored, person)
    const day = splitAt(stored, query.from)
    if (day === null) {
      const first = stored.frequency ? stored.slotStartTime : slot.slotStartTime
      return workTime.slots.update(beginningFrom(slot, dayOf(first, organisation.zone)))
    }
    endBefore(stored, day, person)
    return workTime.slots.insert({ ...beginningFrom(slot, day), id: null })
  })
  route('DELETE', 'workslots/:id', planning, ({ params, query, person }) => {
    const stored = find(params.id)
    const day = splitAt(stored, query.from)
    if (day === null) workTime.slots.delete(stored.id)
    else endBefore(stored, day, person)
  })
}
