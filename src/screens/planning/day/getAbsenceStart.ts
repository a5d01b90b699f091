import { now } from '../../../common/clock'
import { TIME_HOUR, TIME_MINUTE } from '../../../common/constants'
import type { Lane } from '../Lane'
import { getTimeOnAxis } from '../timeAxis'

const usualStart = (8 * TIME_HOUR) / TIME_MINUTE

/**
 * When the absence of a carer who calls in sick begins: at 8:00 or with an earlier shift, but after the visits that are already
 * done. It never begins later than a visit that hasn't begun, so that no client waits in vain.
 */
export function getAbsenceStart({ visits, workSlots, carerId, board }: Lane) {
  const spans = visits.map((visit) => {
    const start = visit.getStartTime() ?? 0
    const status = visit.getStatus(carerId)
    // Carers don't report meetings: these count as done once they have begun.
    const isOver = !visit.isClientVisit() && start < now()
    const isDone = isOver || (status !== 'NOT_STARTED' && status !== 'CANCELLED')
    const end = visit.getActualEndTime(carerId) ?? visit.getEndTime() ?? start
    return { start, end, isDone, isOpen: !isDone && status !== 'CANCELLED' }
  })
  const lastDone = Math.max(0, ...spans.filter(({ isDone }) => isDone).map(({ end }) => end))
  const shifts = workSlots
    .map((slot) => ({ start: slot.getStartTime() ?? 0, end: slot.getEndTime() ?? 0 }))
    .filter(({ end }) => end > now())
    .map(({ start, end }) => ({ start: Math.max(start, lastDone), end }))
  const starts = [...spans.filter(({ isOpen }) => isOpen), ...shifts]
    // A visit or shift that began the evening before counts only while it is still going on.
    .filter(({ start, end }) => start >= board.startDate.getTime() || (start <= now() && end > now()))
    .map(({ start }) => start)
  return Math.min(Math.max(getTimeOnAxis(board.startDate, usualStart).getTime(), lastDone), ...starts)
}
