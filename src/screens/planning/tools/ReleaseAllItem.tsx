import { Menu, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { DayBoard } from '../DayBoard'
import type { WeekBoard } from '../WeekBoard'
import { getObstacle } from './AssignmentTools'
import { openReleaseDialog } from './VisitReleaseVisibleConfirmation'

/** The entry of the board's menu that takes the carers off all that is shown. */
export const ReleaseAllItem = observer(function ReleaseAllItem({ board }: { board: DayBoard | WeekBoard }) {
  const obstacle = getObstacle(board)
  return (
    <Menu.Item disabled={!!obstacle || board.state !== 'ready'} onClick={() => openReleaseDialog(board)}>
      {t('visits.release all visible visits')}
      {obstacle && <Text size="xs">{obstacle}</Text>}
    </Menu.Item>
  )
})
