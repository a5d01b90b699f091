import { Modal, type ModalProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { regions } from '../regions'
import { ScreenBoundary } from '../ScreenBoundary'
import { DialogFailure } from './DialogFailure'
import { useDialogPlace } from './openDialogs'

/** One press of Escape closes one dialog. */
const handledPresses = new WeakSet<KeyboardEvent>()

/** The bare box of all dialogs: open as long as it is drawn, above the others, and the focus goes back in the end. */
export const DialogFrame = observer(function DialogFrame({
  children,
  ...props
}: Omit<ModalProps, 'opened' | 'zIndex' | 'closeOnEscape'>) {
  const { zIndex, isOnTop } = useDialogPlace()
  // Below a sign-in that has come over it, it hears no key.
  const [isAboveSignIn] = useState(() => regions.login !== null)
  const [focusedBefore] = useState(() => document.activeElement as HTMLElement | null)
  useEffect(() => () => focusedBefore?.focus({ preventScroll: true }), [focusedBefore])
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
    >
      <ScreenBoundary instead={<DialogFailure onClose={props.onClose} />}>{children}</ScreenBoundary>
    </Modal>
  )
})
