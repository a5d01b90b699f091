import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { DayBoard } from '../DayBoard'
import type { WeekBoard } from '../WeekBoard'
import { getObstacle } from './AssignmentTools'
import { ToolItem } from './ToolItem'
import { openReleaseDialog } from './VisitReleaseVisibleConfirmation'

/** The entry of the board's menu that takes the carers off all that is shown. */
export const ReleaseAllItem = observer(function ReleaseAllItem({ board }: { board: DayBoard | WeekBoard }) {
  return (
    <ToolItem
      text={t('visits.release all visible visits')}
      obstacle={getObstacle(board)}
      isDisabled={board.state !== 'ready'}
      onClick={() => openReleaseDialog(board)}
    />
  )
})
