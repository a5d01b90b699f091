import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { ApiUrls } from '../../../common/ApiUrls'
import { request, RequestError } from '../../../common/http'
import { t } from '../../../common/texts'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { track } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import type { Board } from '../Board'
import { getOpenDays } from './openDays'
import { openToolDialog } from './openToolDialog'

/** The client visits on the board that have a carer and that nobody has begun. */
export function getReleasable(board: Pick<Board, 'shownVisits' | 'startDate' | 'endDate'>): number[] {
  const days = getOpenDays(board)
  const isOpen = (start: number | null | undefined) =>
    !!days && (days.start === board.startDate || (start ?? 0) >= days.start.getTime())
  return board.shownVisits.flatMap((visit) => {
    const isMeant =
      visit.isAllocated() &&
      visit.isNotStartedByAnyone() &&
      visit.isTaskTypeVisit() &&
      isOpen(visit.getStartTime())
    return isMeant && visit.id !== null ? visit.id : []
  })
}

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
    try {
      const { data } = await request<VisitRecord[]>(`${ApiUrls.API_V2_VISITS}/releaseVisits`, {
        method: 'PUT',
        json: getReleasable(board),
      })
      board.take(data)
    } catch (error) {
      // Somebody has begun one of them: the next try leaves it out.
      if (error instanceof RequestError && error.status === 400) await board.reload()
      throw error
    }
  }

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
      </AlertArea>
    </Dialog>
  )
})

/** Asks whether to take the carers off everything that is shown. */
export const openReleaseDialog = (board: Board) =>
  openToolDialog(board, 'releaseAllPopupView', (close) => (
    <VisitReleaseVisibleConfirmation board={board} onClose={close} />
  ))
