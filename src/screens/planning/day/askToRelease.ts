import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { ask } from '../../../ui/dialog'
import type { Lane } from '../Lane'

/** Asks whether to release all visits of a carer's day that haven't begun. Each leaves the row once the back end has agreed. */
export function askToRelease(lane: Lane) {
  const getWaiting = () =>
    lane.visits.filter(
      (visit) =>
        visit.isClientVisit() &&
        visit.isNotStarted() &&
        // Somebody who releases tomorrow's visits doesn't mean tonight's.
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
      // Meanwhile a colleague may have given one of these visits to somebody else, or another visit to this carer.
      const waiting = getWaiting().filter((visit) => agreed.some((one) => one.matchesToVisit(visit)))
      // A visit that can't be released stays in the row, and the board says why.
      for (const visit of waiting) void lane.board.release(visit)
    },
  })
}
