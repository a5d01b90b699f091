import { Button, Modal, type ModalProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { t } from '../../common/texts'
import { AlertArea } from '../AlertArea'
import { regions } from '../regions'
import { ScreenBoundary } from '../ScreenBoundary'
import classes from './Dialog.module.css'
import { useDialogPlace } from './openDialogs'

/** One press of Escape closes one dialog. */
const handledPresses = new WeakSet<KeyboardEvent>()

/** What was typed as a date or number counts once its field is left. Escape leaves none by itself. */
function leaveField() {
  const field = document.activeElement as HTMLElement | null
  flushSync(() => field?.blur())
  field?.focus({ preventScroll: true })
}

/**
 * A focus that nothing holds goes to the uppermost dialog, else to the screen. What had it may have gone: an entry that was deleted, a
 * list that has closed.
 */
export function catchFocus() {
  if (document.activeElement !== document.body) return
  const below = [...document.querySelectorAll<HTMLElement>('[role=dialog][aria-modal]')].at(-1)
  const place = below ?? document.getElementById('content')
  place?.focus({ preventScroll: true })
}

/** The bare box of all dialogs: open as long as it is drawn, above the others, and the focus goes back in the end. */
export const DialogFrame = observer(function DialogFrame({
  children,
  ...props
}: Omit<ModalProps, 'opened' | 'zIndex' | 'closeOnEscape'>) {
  const { zIndex, isOnTop } = useDialogPlace()
  // Below a sign-in that has come over it, it hears no key.
  const [isAboveSignIn] = useState(() => regions.login !== null)
  // When one dialog takes the place of another, that one has given it back by now.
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

/** Stands in a dialog that has failed while it drew; the screen behind it stays as it is. */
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
