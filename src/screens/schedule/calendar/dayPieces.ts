import { getDateEnd, getDateStart, getDayAfter, onCompanyClock } from '../../../common/dates'
import type { ClientRecord } from '../../../model/client/ClientRecord'
import type { InterruptionRecord } from '../../../model/interruption/InterruptionRecord'
import { atMinute, getDayIndex, getShownEnd, overflowHours, type ShownDays } from './calendarTime'

/** The part of a longer time that is in one column. It can reach into the pale hours below the day. */
export interface DayPiece {
  day: number
  start: number
  end: number
}

/** Cuts a time into a piece for each day. Without an end it goes on for ever. */
function cutIntoDays(from: number, to: number | null, days: ShownDays): DayPiece[] {
  const shownEnd = getShownEnd(days).getTime()
  const pieces: DayPiece[] = []
  let cursor = Math.max(from, days.first.getTime())
  while (cursor < shownEnd && (to == null || cursor < to)) {
    const next = getDayAfter(cursor, 1)
    const columnEnd = atMinute(next, overflowHours * 60).getTime()
    const day = getDayIndex(days.first, cursor)
    if (day < days.size) pieces.push({ day, start: cursor, end: Math.min(columnEnd, to ?? Infinity) })
    cursor = next.getTime()
  }
  return pieces
}

export const getAbsencePieces = (interruptions: readonly InterruptionRecord[], days: ShownDays) =>
  interruptions.flatMap((interruption) => {
    const { startTime, endTime } = interruption
    if (startTime == null) return []
    return cutIntoDays(startTime, endTime, days).map((piece) => ({ ...piece, interruption }))
  })

type ServiceDates = Pick<ClientRecord['clientServiceInformation'], 'serviceStartDate' | 'serviceEndDate'>

/** The time before the client's service starts (`isStart`), and the time after it has ended. */
export function getContractPieces({ serviceStartDate, serviceEndDate }: ServiceDates, days: ShownDays) {
  const before =
    serviceStartDate == null
      ? []
      : cutIntoDays(-Infinity, getDateStart(onCompanyClock(serviceStartDate)).getTime(), days)
  // The last day itself is still served, but not the pale hours below it.
  const after =
    serviceEndDate == null
      ? []
      : cutIntoDays(getDateEnd(onCompanyClock(serviceEndDate)).getTime(), null, days)
  return [
    ...before.map((piece) => ({ ...piece, isStart: true })),
    ...after.map((piece) => ({ ...piece, isStart: false })),
  ]
}
