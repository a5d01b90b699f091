import { Button, type ModalProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type FormEvent, type ReactNode } from 'react'
import { dirtyState } from '../../common/dirty'
import { mayLeave } from '../../common/navigation/leaving'
import { t, type TextKey } from '../../common/texts'
import type { Editable } from '../../common/vl'
import { AlertArea } from '../AlertArea'
import type { Form } from '../form'
// Not from the whole folder, which would make the phone's first screens load everything that forms need.
import { ChangeCount, FormSummary } from '../form/FormSummary'
import { leaveField } from '../leaveField'
import { steadyButtons } from '../steadyButtons'
import { makeUnreadTexts, UnreadTextsContext } from '../unreadTexts'
import { useAction } from '../useAction'
import classes from './Dialog.module.css'
import { DialogFrame, catchFocus } from './DialogFrame'

export interface DialogProps {
  /** Says what the dialog does. */
  title: ReactNode
  children?: ReactNode
  /** Removes the dialog: it is open as long as it is rendered. */
  onClose: () => void
  /** The label of the action's button ("Save"). A dialog without one only shows something. */
  action?: string
  /** The form that the dialog edits. The dialog counts its changes, and only Cancel drops them without a question. */
  form?: Form<any>
  /** Whether anything has been typed, for input outside a form: the dialog then asks before dropping it. */
  hasTyped?: boolean
  /**
   * What the action's button does; by default it saves the form. The dialog closes afterwards. If the action fails, the
   * dialog says why and keeps the input; if it returns false (fields to fill in), the dialog just stays open.
   */
  onAction?: () => unknown
  /** Why it failed, if the dialog can explain it better than the error: `onAction` then returns false. */
  failure?: ReactNode | readonly string[]
  /** The action loses something: its button is red, and the focus starts on Cancel. */
  isDangerous?: boolean
  /** Disables the action's button. Say next to it why. */
  isActionDisabled?: boolean
  /** The user can cancel while the action runs; `onClose` then stops it. */
  canStop?: boolean
  /** Something else in the dialog is running, and the dialog can't be closed until it ends. */
  isBusy?: boolean
  /** The label of the button that only closes the dialog: by default "Cancel", or "Close" in a dialog without an action. */
  cancel?: TextKey
  /** Further buttons, on the left. */
  otherButtons?: ReactNode
  size?: ModalProps['size']
  /** Where the focus starts. By default in the first field, or on Cancel if there is none. */
  firstFocus?: 'cancel' | 'action'
  /** Whether a click outside closes the dialog. By default only if it has no action, so that no input is lost. */
  closeOnClickOutside?: boolean
}

/** Makes the app ask before the user leaves the screen, until the returned function is called. */
function guardTyped() {
  const typed: Editable = { markDirty: () => true, markClean: () => dirtyState.markClean(typed) }
  dirtyState.hold(typed)
  return typed.markClean
}

/**
 * Puts the focus in a dialog's first field, not on a link, tab or button above it. A question has no field, so it
 * starts on "Cancel": a second press of Enter, meant for the form before, must not confirm a question that nobody has
 * read.
 */
function markFirstField(form: HTMLFormElement | null) {
  if (form?.querySelector('[data-autofocus]')) return
  const field = form?.querySelector(':is(input, textarea):enabled:not([type=hidden], [type=file])')
  const wayBack = [...(form?.querySelectorAll('button:not([type=submit])') ?? [])].at(-1)
  ;(field ?? wayBack)?.setAttribute('data-autofocus', 'true')
}

/** The frame of every dialog: title, content, and at the bottom right the Cancel and action buttons. */
export const Dialog = observer(function Dialog({
  title,
  children,
  onClose,
  action,
  form,
  hasTyped: isTyped = false,
  onAction = form?.save,
  failure,
  isDangerous = false,
  isActionDisabled,
  canStop = false,
  isBusy = false,
  cancel = action ? 'functions.cancel' : 'functions.close',
  otherButtons,
  size,
  firstFocus = isDangerous ? 'cancel' : undefined,
  closeOnClickOutside = !action,
}: DialogProps) {
  const { run, isRunning, failure: reasons } = useAction(() => onAction?.())
  const isHeld = isBusy || (isRunning && !canStop)
  const [ownTexts] = useState(makeUnreadTexts)
  const unread = form?.unread ?? ownTexts
  const hasTyped = isTyped || ownTexts.size > 0

  useEffect(() => (hasTyped ? guardTyped() : undefined), [hasTyped])

  // The action's button is disabled while it runs and loses the focus, which would continue behind the dialog. Or the
  // dialog itself gets it, when a question that the action has asked closes. Put it back if the dialog stays open. Where
  // something can be lost, put it on Cancel: the action may have turned into a question.
  const pressed = useRef<HTMLElement>(null)
  const wayBack = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    const dialog = wayBack.current?.closest('[role=dialog]')
    const isMovedOn = ![document.body, dialog, pressed.current].includes(document.activeElement)
    if (isRunning || !pressed.current || isMovedOn) return
    ;(isDangerous ? wayBack : pressed).current?.focus()
    // The button may be gone, because a finished action isn't offered again.
    catchFocus()
  }, [isRunning, isDangerous])

  /**
   * Cancel drops changes without a question. Escape and clicks outside happen by accident, and "Close" doesn't suggest
   * that changes are dropped: these ask first.
   */
  async function close(isMeant = false) {
    if (isHeld) return
    if (!isMeant && (form?.hasChanges || hasTyped) && !(await mayLeave())) return
    if (form) dirtyState.markClean(form)
    onClose()
  }

  async function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // Don't submit a form around the button that opened this dialog.
    event.stopPropagation()
    // Don't save the previous value in place of text that can't be read: go to its field instead.
    if (unread.size) return event.currentTarget.querySelector<HTMLInputElement>('[data-unread]')?.focus()
    pressed.current = document.activeElement as HTMLElement | null
    if (action && !isActionDisabled && (await run())) onClose()
  }

  return (
    <DialogFrame
      title={title}
      size={size}
      onClose={() => void close()}
      closeOnClickOutside={closeOnClickOutside}
    >
      <form
        ref={markFirstField}
        noValidate
        onSubmitCapture={leaveField}
        onSubmit={(event) => void submit(event)}
        {...steadyButtons}
      >
        <div className={classes.content}>
          <UnreadTextsContext.Provider value={unread}>{children}</UnreadTextsContext.Provider>
        </div>
        <div className={classes.buttons}>
          <div className={classes.failure}>
            {form && <FormSummary form={form} />}
            <AlertArea>{failure}</AlertArea>
            <AlertArea>{reasons}</AlertArea>
          </div>
          {otherButtons && <div className={classes.others}>{otherButtons}</div>}
          {form && <ChangeCount form={form} />}
          <Button
            ref={wayBack}
            variant="default"
            disabled={isHeld}
            onClick={() => void close(cancel !== 'functions.close')}
            data-autofocus={firstFocus === 'cancel' || undefined}
          >
            {t(cancel)}
          </Button>
          {action && (
            <Button
              type="submit"
              color={isDangerous ? 'red' : undefined}
              loading={isRunning}
              disabled={isActionDisabled || (isBusy && !isRunning)}
              data-autofocus={firstFocus === 'action' || undefined}
            >
              {action}
            </Button>
          )}
        </div>
      </form>
    </DialogFrame>
  )
})
