import { TIME_HOUR, TIME_MINUTE } from '../../src/common/constants'
import { weekdayOf } from '../zone'
import type { Demo } from './Demo'
import { chance } from './Demo'
import { carerId } from './people'

/** Whether a carer's morning weeks are the even (0) or the odd ones (1). */
const turns: Record<number, 0 | 1> = { 1: 1, 2: 0, 3: 0, 4: 1, 6: 0, 7: 1, 8: 0 }
/** Night carers, each with the weekdays on which their nights begin: two carers a night. */
const nights: Record<number, string> = { 10: '1,2,4,5', 11: '1,3,4,6,7', 12: '2,3,5,6,7' }

const isEvenWeek = (day: number) => Math.floor((day - weekdayOf(day) + 1) / 7) % 2 === 0

function addSlot(demo: Demo, carer: number, start: number, end: number, frequency: string | null) {
  return demo.backend.workTime.slots.insert({
    nurseId: carerId(carer),
    slotStartTime: start,
    slotEndTime: end,
    frequency,
    seriesStartTime: frequency ? demo.at(demo.dayOf(start), '00:00') : null,
    seriesEndTime: null,
    rootId: null,
    revisionTimestamp: demo.backend.now(),
    revisionUserId: null,
  })
}

/** Adds a repeating working time, which begins on the first of its weekdays from a day on. */
function addRepeating(demo: Demo, carer: number, from: number, start: string, end: string, weekdays: string) {
  let day = from
  while (!weekdays.includes(String(weekdayOf(day)))) day++
  const lastDay = end < start ? day + 1 : day
  return addSlot(demo, carer, demo.at(day, start), demo.at(lastDay, end), `weekdays: ${weekdays}`)
}

/** Mornings and evenings in alternate weeks. */
function addTurns(demo: Demo, carer: number, from: number) {
  const slots = demo.backend.workTime.slots
  const untilMonday = 8 - weekdayOf(from)
  const morningFirst = isEvenWeek(from) === (turns[carer] === 0)
  for (const [start, end, day] of [
    ['07:00', '15:00', morningFirst ? from : from + untilMonday],
    ['14:00', '22:00', morningFirst ? from + untilMonday : from],
  ] as const) {
    const slot = addRepeating(demo, carer, day, start, end, '1,2,3,4,5,6,7')
    slots.update({ ...slot, frequency: `${slot.frequency};weeks: 2` })
  }
}

/** Adds the working times of all carers. Carer 5 has none. */
export function addWorkTimes(demo: Demo) {
  const first = demo.today - demo.backend.settings.demoDays - 1
  for (const carer of Object.keys(turns).map(Number)) addTurns(demo, carer, first)
  for (const [carer, weekdays] of Object.entries(nights)) {
    addRepeating(demo, Number(carer), first, '22:00', '07:00', weekdays)
  }
  addRepeating(demo, 9, first, '07:00', '11:00', '1,2,3,4,5,6,7')
  addRepeating(demo, 9, first, '17:00', '21:00', '1,2,3,4,5,6,7')
  const extra = isEvenWeek(demo.today) === (turns[7] === 0) ? '16:30' : '09:00'
  addSlot(demo, 7, demo.at(demo.today, extra), demo.at(demo.today, extra) + 3 * TIME_HOUR, null)
}

/** Today, carers 1 and 2 work around the moment, whatever their rota; from tomorrow on they follow it again. */
export function placeAroundNow(demo: Demo) {
  const { workTime } = demo.backend
  const midnight = demo.at(demo.today, '00:00')
  for (const carer of [1, 2]) {
    const recurring = workTime.slots.where('nurseId = ? and repeats = 1', carerId(carer))
    const untouched = recurring.filter((slot) => slot.revisionUserId === null && slot.seriesEndTime === null)
    if (!untouched.length) continue
    for (const slot of untouched) {
      if (slot.slotStartTime >= midnight) workTime.slots.delete(slot.id)
      else workTime.slots.update({ ...slot, seriesEndTime: midnight })
    }
    addSlot(demo, carer, demo.around(-4 * 60), demo.around(5 * 60), null)
    addTurns(demo, carer, demo.today + 1)
  }
}

/** Reports the shifts of a past day. Carer 1 hasn't reported yesterday's yet. */
export function reportWork(demo: Demo, day: number) {
  const { workTime, absences } = demo.backend
  const [start, end] = [demo.at(day, '00:00'), demo.at(day + 1, '00:00')]
  const away = absences.between(start, end).map(({ nurseId }) => nurseId)
  for (const slot of workTime.slotsBetween(start, end)) {
    const { nurseId, slotStartTime, slotEndTime } = slot
    const recurrenceId = (slot.rootId ?? slot.id)!
    const isOpen = day === demo.today - 1 && nurseId === carerId(1)
    if (slotStartTime < start || isOpen || away.includes(nurseId)) continue
    if (workTime.reportedShift(nurseId!, recurrenceId, slotStartTime)) continue
    // By working time, so that the two shifts of a split day differ.
    const chanceOf = (what: number) => chance(day, recurrenceId, what)
    const late = Math.round(chanceOf(1) * 4) * 5 * TIME_MINUTE
    workTime.shifts.insert({
      nurseId,
      plannedStartTime: slotStartTime,
      plannedEndTime: slotEndTime,
      actualStartTime: slotStartTime,
      actualEndTime: slotEndTime + late,
      status: 'OK',
      notes: late > 15 * TIME_MINUTE ? demo.say('Roadworks at the bridge', 'Tietyö sillalla') : null,
      travelReport: {
        distance: 4000 + Math.round(chanceOf(2) * 180) * 100,
        additionalPassengers: 0,
        travelTime: (20 + Math.round(chanceOf(3) * 50)) * TIME_MINUTE,
      },
      recurrenceInfo: { recurrenceId, origSlotStart: slotStartTime },
      revisionTimestamp: slotEndTime + late,
    })
  }
}
