import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { track } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import type { Board } from '../Board'
import { openToolDialog } from './openToolDialog'
import { countOfOthers, releaseVisible } from './releaseVisible'

interface ConfirmationProps {
  board: Board
  onClose: () => void
}

const VisitReleaseVisibleConfirmation = observer(function VisitReleaseVisibleConfirmation({
  board,
  onClose,
}: ConfirmationProps) {
  async function release() {
    track('visitPlan', 'releaseAllClicked')
    await releaseVisible(board)
  }

  const ofOthers = countOfOthers(board)
  return (
    <Dialog
      title={t('visits.release all visible visits')}
      action={t('functions.release')}
      cancel={t('functions.close')}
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

/** Asks whether to take the carers off everything that is shown. */
export const openReleaseDialog = (board: Board) =>
  openToolDialog(board, 'releaseAllPopupView', (close) => (
    <VisitReleaseVisibleConfirmation board={board} onClose={close} />
  ))
