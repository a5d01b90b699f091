import { getDayAfter } from '../../../common/dates'
import type { Lane } from '../Lane'

/** The carer's first work shift that begins on the board's day; one of the night before doesn't count. */
export function findFirstShift({ workSlots, board }: Pick<Lane, 'workSlots' | 'board'>) {
  const [from, until] = [board.startDate.getTime(), getDayAfter(board.startDate, 1).getTime()]
  return workSlots
    .filter((slot) => slot.getStartTime()! >= from && slot.getStartTime()! < until)
    .reduce<(typeof workSlots)[number] | undefined>(
      (first, slot) => (first && first.getStartTime()! <= slot.getStartTime()! ? first : slot),
      undefined,
    )
}
