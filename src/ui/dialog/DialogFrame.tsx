import { Button, Modal, type ModalProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, useState } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import { leaveField } from '../leaveField'
import { regions } from '../regions'
import { ScreenBoundary } from '../ScreenBoundary'
import classes from './Dialog.module.css'
import { useDialogPlace } from './openDialogs'

/** The presses of Escape that have closed a dialog: each closes only one. */
const handledPresses = new WeakSet<KeyboardEvent>()

/** Moves a lost focus to the top dialog, or else to the screen: its element may have been deleted or closed. */
export function catchFocus() {
  if (document.activeElement !== document.body) return
  const below = [...document.querySelectorAll<HTMLElement>('[role=dialog][aria-modal]')].at(-1)
  const place = below ?? document.getElementById('content')
  place?.focus({ preventScroll: true })
}

/** The plain box of every dialog. It is open as long as it is rendered, and returns the focus when it closes. */
export const DialogFrame = observer(function DialogFrame({
  children,
  ...props
}: Omit<ModalProps, 'opened' | 'zIndex' | 'closeOnEscape'>) {
  const { zIndex, isOnTop } = useDialogPlace()
  // Escape must not close a dialog that is covered by a sign-in opened after it.
  const [isAboveSignIn] = useState(() => regions.login !== null)
  // When this dialog replaces another, that one has already returned the focus.
  useLayoutEffect(() => {
    const focused = document.activeElement as HTMLElement | null
    return () => {
      focused?.focus({ preventScroll: true })
      queueMicrotask(catchFocus)
    }
  }, [])
  const onClose = useRef(props.onClose)
  useLayoutEffect(() => {
    onClose.current = props.onClose
  })
  return (
    <Modal
      opened
      zIndex={zIndex}
      closeOnEscape={isOnTop && (isAboveSignIn || !regions.login)}
      __handledEscapeEvents={handledPresses}
      returnFocus={false}
      withCloseButton={false}
      className="doNotPrint"
      transitionProps={{ duration: 0 }}
      {...props}
      onClose={() => {
        leaveField()
        onClose.current()
      }}
    >
      <ScreenBoundary instead={<DialogFailure onClose={props.onClose} />}>{children}</ScreenBoundary>
    </Modal>
  )
})

/** Shown in a dialog that failed to render; the screen behind it stays as it is. */
export const DialogFailure = ({ onClose }: { onClose: () => void }) => (
  <>
    <div className={classes.content}>
      <AlertArea>{t('general.unexpected error')}</AlertArea>
    </div>
    <div className={classes.buttons}>
      <Button variant="default" onClick={onClose}>
        {t('functions.close')}
      </Button>
    </div>
  </>
)
