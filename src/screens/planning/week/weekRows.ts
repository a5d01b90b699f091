import type { Interruption } from '../../../model/interruption/Interruption'
import type { Visit } from '../../../model/visit/Visit'
import type { Lane } from '../Lane'
import type { WeekBoard } from '../WeekBoard'

/** What a carer has on one day. */
export interface WeekCell {
  dayStart: Date
  absences: readonly Interruption[]
  /** The visits that begin on this day, by time. */
  visits: readonly Visit[]
  hasWorkShifts: boolean
}

export interface WeekRow {
  lane: Lane
  cells: WeekCell[]
  /** From the top of the first row, in pixels. */
  top: number
  height: number
}

const entryHeight = 24
const smallestHeight = 25

/** The rows of a week, each as high as its fullest day. */
export function getWeekRows(board: WeekBoard): WeekRow[] {
  const bounds = [...board.days, board.endDate]
  let top = 0
  return board.lanes.map((lane) => {
    const cells = getCells(lane, bounds)
    const entries = Math.max(...cells.map(({ absences, visits }) => absences.length + visits.length))
    const height = Math.max(entries * entryHeight + 2, smallestHeight)
    const row = { lane, cells, top, height }
    top += height
    return row
  })
}

type Row = Pick<Lane, 'visits' | 'absences' | 'workSlots'>

/** `bounds`: the midnights of the days, and the one after them. */
export function getCells({ visits, absences, workSlots }: Row, bounds: readonly Date[]): WeekCell[] {
  return bounds.slice(0, -1).map((dayStart, day) => {
    const [from, until] = [dayStart.getTime(), bounds[day + 1]!.getTime()]
    const touches = (start: number | null | undefined, end: number | null | undefined) =>
      start != null && start < until && (end == null || end > from)
    return {
      dayStart,
      absences: absences.filter((absence) => touches(absence.getStartTime(), absence.getEndTime())),
      visits: visits.filter((visit) => {
        const start = visit.getStartTime()
        return start != null && start >= from && start < until
      }),
      hasWorkShifts: workSlots.some((slot) => touches(slot.getStartTime(), slot.getEndTime())),
    }
  })
}

/** The rows between two heights: the first, and the one after the last. */
export function findRows(rows: readonly Pick<WeekRow, 'top' | 'height'>[], from: number, until: number) {
  const first = rows.findIndex(({ top, height }) => top + height > from)
  if (first < 0) return { first: Math.max(rows.length - 1, 0), last: rows.length }
  const after = rows.findIndex(({ top }) => top >= until)
  return { first, last: after < 0 ? rows.length : after }
}
