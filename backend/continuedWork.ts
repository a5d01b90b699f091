import type { Backend } from './backend'
import { plannedDays } from './visits/seriesPlan'
import { changedFrom, type StoredSlot } from './workSeries'
import type { WorkTime } from './workTime'
import { dayOf } from './zone'

/**
 * In older data files each change of a repeating working time has ended it, and another one has gone on, which counts its
 * weeks from the same day. Makes one of each such chain.
 */
export function joinContinuedWork({ workTime, organisation }: Backend) {
  const chains = new Map<string, StoredSlot[]>()
  for (const slot of workTime.slots.where('repeats = 1')) {
    const name = `${slot.nurseId}/${slot.seriesStartTime}`
    chains.set(name, [...(chains.get(name) ?? []), slot])
  }
  for (const chain of chains.values()) {
    chain.sort((one, other) => one.slotStartTime - other.slotStartTime)
    // Of a carer who works twice a day there are two at a time, and nothing tells which one goes on.
    const isChain = chain.every(
      ({ slotStartTime }, place) => !place || slotStartTime >= (chain[place - 1]!.seriesEndTime ?? Infinity),
    )
    if (isChain) chain.reduce((slot, next) => joinNext(workTime, slot, next, organisation.zone))
  }
}

function joinNext({ slots, shifts }: WorkTime, slot: StoredSlot, next: StoredSlot, zone: string) {
  const end = dayOf(slot.seriesEndTime!, zone)
  const joined = changedFrom(slot, end, next, zone)
  const hasGap = !plannedDays(joined, end, dayOf(next.slotStartTime, zone), zone).next().done
  if (hasGap) return next
  for (const shift of shifts.where('slot = ?', next.id))
    shifts.update({ ...shift, recurrenceInfo: { ...shift.recurrenceInfo, recurrenceId: slot.id } })
  slots.delete(next.id)
  return slots.update(joined)
}
