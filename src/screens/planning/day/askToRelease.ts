import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { ask } from '../../../ui/dialog'
import type { Lane } from '../Lane'

/** Takes all of a carer's visits of the day that wait off the row. Each leaves it when the back end has agreed. */
export function askToRelease(lane: Lane) {
  const getWaiting = () =>
    lane.visits.filter(
      (visit) =>
        visit.isClientVisit() &&
        visit.isNotStarted() &&
        // Who plans tomorrow doesn't mean tonight.
        (visit.getStartTime() ?? 0) >= lane.board.startDate.getTime(),
    )
  const agreed = getWaiting()
  return ask({
    title: t('visits.release all visits'),
    text: t('visits.do you want to remove all visits', {
      name: vl.nurseCollection?.findDistinctName(lane.carerId),
    }),
    action: t('general.yes'),
    cancel: 'general.no',
    onAction: () => {
      // By now a colleague may have given one of them to somebody else, or another one to this carer.
      const waiting = getWaiting().filter((visit) => agreed.some((one) => one.matchesToVisit(visit)))
      // What is refused is told by the board, and stays in the row.
      for (const visit of waiting) void lane.board.release(visit)
    },
  })
}
