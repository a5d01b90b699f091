import type { Backend } from './backend'
import { plannedDays } from './visits/seriesPlan'
import { changedFrom, plannedOn, type StoredSlot } from './workSeries'
import type { WorkTime } from './workTime'
import { dayOf } from './zone'

/** A working time that ends, and another one that may continue it. */
type Cut = [StoredSlot, StoredSlot]

/**
 * In older data files, each change to a repeating working time ended it and continued it in a new one, which counts its
 * weeks from the same day. Joins each such chain into one.
 */
export function joinContinuedWork({ workTime, organisation }: Backend) {
  const chains = new Map<string, StoredSlot[]>()
  for (const slot of workTime.slots.where('repeats = 1')) {
    const name = `${slot.nurseId}/${slot.seriesStartTime}`
    chains.set(name, [...(chains.get(name) ?? []), slot])
  }
  for (let slots of chains.values()) {
    for (let cut: Cut | undefined; (cut = findCut(slots, organisation.zone));) {
      const joined = join(workTime, cut, organisation.zone)
      slots = [joined, ...slots.filter((slot) => !cut.includes(slot))]
    }
  }
}

/** If a carer works twice a day, several working times may begin where one ends: then the hours decide which one continues it. */
function findCut(slots: StoredSlot[], zone: string) {
  const all = slots.flatMap((slot) =>
    slots.filter((next) => mayGoOn(slot, next, zone)).map((next): Cut => [slot, next]),
  )
  const follows = (one: StoredSlot, other: StoredSlot) =>
    all.some(([slot, next]) => slot === one && next === other)
  const cuts = all.filter(([slot, next]) => !slots.some((one) => follows(slot, one) && follows(one, next)))
  const atSameHours = cuts.filter(([slot, next]) => {
    const [old, now] = [slot, next].map((one) => plannedOn(one, dayOf(slot.seriesEndTime!, zone), zone))
    return old!.slotStartTime < now!.slotEndTime && old!.slotEndTime > now!.slotStartTime
  })
  const findCertain = (among: Cut[]) =>
    among.find(([slot, next]) => among.filter((cut) => cut[0] === slot || cut[1] === next).length === 1)
  return findCertain(cuts) ?? findCertain(atSameHours)
}

/** Whether the next one begins on its first possible day after the end. */
function mayGoOn({ seriesEndTime }: StoredSlot, next: StoredSlot, zone: string) {
  if (seriesEndTime === null || next.slotStartTime < seriesEndTime) return false
  const [end, start] = [seriesEndTime, next.slotStartTime].map((time) => dayOf(time, zone))
  const earlier = { ...next, slotStartTime: seriesEndTime }
  return plannedDays(earlier, end!, start!, zone).next().done
}

function join({ slots, shifts }: WorkTime, [slot, next]: Cut, zone: string) {
  const end = dayOf(slot.seriesEndTime!, zone)
  const before = {
    ...slot,
    changes: slot.changes?.filter(({ from }) => from < end),
    ownDays: slot.ownDays?.filter(({ day }) => day < end),
  }
  const joined = changedFrom(before, end, { ...next, id: null }, zone)
  for (const shift of shifts.where('slot = ?', next.id))
    shifts.update({ ...shift, recurrenceInfo: { ...shift.recurrenceInfo, recurrenceId: slot.id } })
  slots.delete(next.id)
  return slots.update({
    ...joined,
    changes: [...(joined.changes ?? []), ...(next.changes ?? [])],
    ownDays: [...(joined.ownDays ?? []), ...(next.ownDays ?? [])],
  })
}
