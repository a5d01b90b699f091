import type { ReactNode } from 'react'
import { showModal } from '../../../ui/regions'
import type { Board } from '../Board'
import { DayBoard } from '../DayBoard'

/** Opens a dialog that stays open when its menu closes. Others' changes wait until the dialog is closed. */
export function openToolDialog(board: Board, name: string, draw: (close: () => void) => ReactNode) {
  const day = board instanceof DayBoard ? board : null
  const close = showModal(
    draw(() => close()),
    name,
    () => day?.resumeVisitChangePolling(),
  )
  day?.pauseVisitChangePolling()
}
