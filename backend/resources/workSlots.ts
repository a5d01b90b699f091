import { TIME_HOUR } from '../../src/common/constants'
import type { WorkSlotRecord } from '../../src/model/work/WorkRecord'
import type { Backend, Call, Person } from '../backend'
import { asId, asText, kept, readFields } from '../fields'
import { readFrequency } from '../frequency'
import { illegal, OtherAnswer, Refusal, unknown } from '../refusal'
import { office, planning } from '../roles'
import { plannedDays } from '../visits/seriesPlan'
import { idFrom, instantFrom, rangeOf, recordFrom } from '../wire'
import {
  changedFrom,
  endedBefore,
  occurrencesOf,
  plannedOn,
  type Slot,
  type StoredSlot,
  withoutOwnHours,
  withOwnDay,
} from '../workSeries'
import { dayOf, instantOf, localTime, startOfDay } from '../zone'

/** From one midnight to the second after it. If the end had a wrong year, each day until then would count as work. */
const longest = 49 * TIME_HOUR

/** Long enough to include every week of a carer's rota. */
const daysLookedThrough = 56

const nothingPlanned: WorkSlotRecord = {
  id: null,
  nurseId: null,
  slotStartTime: null,
  slotEndTime: null,
  frequency: null,
  seriesStartTime: null,
  seriesEndTime: null,
  rootId: null,
  revisionTimestamp: null,
  revisionUserId: null,
}

const notThere = () => unknown(2000, 'There is no such working time')

/** Planned working time. */
export function workSlots({ route, workTime, people, organisation, now }: Backend) {
  const { slots } = workTime
  const dayAt = (instant: number) => dayOf(instant, organisation.zone)

  const revised = (stored: WorkSlotRecord, person: Person) => ({
    revisionTimestamp: Math.max(now(), (stored.revisionTimestamp ?? 0) + 1),
    revisionUserId: person.id,
  })

  function read(body: unknown, stored: WorkSlotRecord, person: Person): Slot {
    const slot = readFields(body, stored, {
      nurseId: asId,
      slotStartTime: instantFrom,
      slotEndTime: instantFrom,
      frequency: (value) => asText(value) || null,
      seriesStartTime: instantFrom,
      seriesEndTime: instantFrom,
      id: kept,
      rootId: kept,
      revisionTimestamp: kept,
      revisionUserId: kept,
    })
    const { slotStartTime: start, slotEndTime: end } = slot
    if (!people.carer(slot.nurseId)?.enabled) throw illegal('There is no such carer, or it is archived')
    if (!start || !end || end <= start || end - start > longest)
      throw illegal('The working time must end after its start, on the next day at the latest')
    const firstDay = readFrequency(slot.frequency) ? startOfDay(dayAt(start), organisation.zone) : null
    return {
      ...slot,
      slotStartTime: start,
      slotEndTime: end,
      seriesStartTime: slot.seriesStartTime ?? firstDay,
      ...revised(stored, person),
    }
  }

  /** The first day of a repetition may not be the one that was entered. */
  function beginning(slot: Slot): Slot {
    if (!slot.frequency) return slot
    const { zone } = organisation
    const [start, end] = [localTime(slot.slotStartTime, zone), localTime(slot.slotEndTime, zone)]
    const day = plannedDays(slot, start.day, Infinity, zone).next().value
    if (day === undefined) throw illegal('The repetition ends before its first day')
    return {
      ...slot,
      slotStartTime: instantOf({ ...start, day }, zone),
      slotEndTime: instantOf({ day: day + end.day - start.day, time: end.time }, zone),
    }
  }

  /** If asked to, refuses a working time that overlaps another one of the same carer, and returns those. */
  function checkOverlap({ query }: Call, { id, nurseId }: StoredSlot, day: number) {
    if (query.allowOverlap !== 'false') return
    const [from, to] = [day, day + daysLookedThrough].map((one) => startOfDay(one, organisation.zone))
    const planned = workTime.slotsBetween(from!, to!, nurseId)
    const saved = planned.filter((slot) => (slot.rootId ?? slot.id) === id)
    const overlapping = planned.filter(
      (slot) =>
        !saved.includes(slot) &&
        saved.some((one) => one.slotStartTime < slot.slotEndTime && one.slotEndTime > slot.slotStartTime),
    )
    if (overlapping.length) throw new OtherAnswer(409, { workSlots: overlapping })
  }

  /** The other system's next transfer would overwrite the change. A page that was open before may still offer it. */
  function checkPlannedHere() {
    if (organisation.record.disableNurseSchedule)
      throw new Refusal(400, 2010, 'Working times come from another system')
  }

  function find(id: string | undefined) {
    const stored = slots.get(idFrom(id))
    if (!stored) throw notThere()
    return stored
  }

  /** The day to which a change of a repeating working time applies, or from which on: today if the request names none. */
  const dayMeant = ({ query }: Call) => dayAt(instantFrom(query.from) ?? now())

  route('GET', 'api/v2/workSlots/:start/:end', office, ({ params, query }) => ({
    workSlots: workTime.slotsBetween(...rangeOf(params), idFrom(query.nurseId)),
  }))
  route('POST', 'workslots', planning, (call) => {
    checkPlannedHere()
    const slot = slots.insert(beginning(read(call.body, nothingPlanned, call.person)))
    checkOverlap(call, slot, dayAt(slot.slotStartTime))
    return slot.id
  })
  route('PUT', 'workslots/:id', planning, (call) => {
    checkPlannedHere()
    const stored = find(call.params.id)
    if (!stored.frequency) {
      const slot = slots.update({ ...beginning(read(call.body, stored, call.person)), id: stored.id })
      checkOverlap(call, slot, dayAt(slot.slotStartTime))
      return slot
    }
    const { zone } = organisation
    const day = dayMeant(call)
    const shiftOf = (slot: StoredSlot) =>
      occurrencesOf(slot, startOfDay(day, zone), startOfDay(day + 1, zone), zone)[0]
    const isOneDay = call.query.updateRecurrence === 'ONLY_THIS'
    const before = isOneDay ? shiftOf(stored) : plannedOn(stored, day, zone)
    const next = before && read(call.body, before, call.person)
    // A colleague has made it a day off, or ended the working time.
    if (!next) throw notThere()
    if (!next.frequency || next.nurseId !== stored.nurseId)
      throw illegal('A repeating working time keeps its carer, and ends by being deleted from a day on')
    const namesHours = recordFrom<WorkSlotRecord>(call.body).slotStartTime !== undefined
    const changed = isOneDay
      ? withOwnDay(stored, day, next, zone)
      : changedFrom(namesHours ? withoutOwnHours(stored, day) : stored, day, next, zone)
    if (plannedDays(changed, day, Infinity, zone).next().done) throw notThere()
    const slot = slots.update({ ...changed, ...revised(stored, call.person) })
    checkOverlap(call, slot, day)
    return { ...(shiftOf(slot) ?? plannedOn(slot, day, zone)), id: slot.id, rootId: null }
  })
  route('DELETE', 'workslots/:id', planning, (call) => {
    checkPlannedHere()
    const stored = find(call.params.id)
    const { zone } = organisation
    const day = dayMeant(call)
    const left =
      stored.frequency &&
      (call.query.updateRecurrence === 'ONLY_THIS'
        ? withOwnDay(stored, day, null, zone)
        : endedBefore(stored, day, zone))
    if (left) slots.update({ ...left, ...revised(stored, call.person) })
    else slots.delete(stored.id)
  })
}
