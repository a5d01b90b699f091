import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { track } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import type { Board } from '../Board'
import type { DayBoard } from '../DayBoard'
import type { WeekBoard } from '../WeekBoard'
import { getObstacle, ToolItem } from './AssignmentTools'
import { openToolDialog } from './openToolDialog'
import { countOfOthers, getReleasable, releaseVisible } from './releaseVisible'

interface ConfirmationProps {
  board: Board
  onClose: () => void
}

const VisitReleaseVisibleConfirmation = observer(function VisitReleaseVisibleConfirmation({
  board,
  onClose,
}: ConfirmationProps) {
  // A week is reloaded even behind this dialog.
  const [{ agreed, ofOthers }] = useState(() => ({
    agreed: getReleasable(board),
    ofOthers: countOfOthers(board),
  }))
  async function release() {
    track('visitPlan', 'releaseAllClicked')
    await releaseVisible(board, agreed)
  }

  return (
    <Dialog
      title={t('visits.release all visible visits')}
      action={t('functions.release')}
      cancel="functions.close"
      isDangerous
      onAction={release}
      onClose={onClose}
    >
      <AlertArea kind="warning">
        <Text>
          {t(
            board.isPartial
              ? 'visits.release visible visits for week confirm'
              : 'visits.release visible visits for day confirm',
          )}
        </Text>
        {ofOthers > 0 && <Text mt="xs">{t('visits.release others too', { count: ofOthers })}</Text>}
      </AlertArea>
    </Dialog>
  )
})

/** Asks whether to release all visits on the board. */
const openReleaseDialog = (board: Board) =>
  openToolDialog(board, 'releaseAllPopupView', (close) => (
    <VisitReleaseVisibleConfirmation board={board} onClose={close} />
  ))

/** The menu entry that releases all visits on the board. */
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
