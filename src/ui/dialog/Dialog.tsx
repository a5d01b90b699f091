import { Button, type ModalProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type FormEvent, type ReactNode } from 'react'
import { dirtyState } from '../../common/dirty'
import { mayLeave } from '../../common/navigation/leaving'
import { t, type TextKey } from '../../common/texts'
import type { Editable } from '../../common/vl'
import { AlertArea } from '../AlertArea'
import type { Form } from '../form'
// Of its own file: with the whole folder the phone's first screens would load all that forms need.
import { ChangeCount, FormSummary } from '../form/FormSummary'
import { makeUnreadTexts, UnreadTextsContext } from '../unreadTexts'
import { useAction } from '../useAction'
import classes from './Dialog.module.css'
import { DialogFrame, catchFocus } from './DialogFrame'

export interface DialogProps {
  /** Says what the dialog does. */
  title: ReactNode
  children?: ReactNode
  /** Takes the dialog away: it is open as long as it is drawn. */
  onClose: () => void
  /** The word on the button that does it ("Save"); a dialog without one only shows something. */
  action?: string
  /** What the dialog edits: it says what is unsaved, and only Cancel drops it without a question. */
  form?: Form<any>
  /** Where no form holds what is typed: whether something is, so that it is asked about too. */
  hasTyped?: boolean
  /**
   * What that button does; without it the form is saved. The dialog closes when it is done. When it fails, the dialog says why and keeps what was
   * typed; when it answers false (fields to fill in), the dialog just stays.
   */
  onAction?: () => unknown
  /** Why it failed, where the dialog has better words for it than others: `onAction` then answers false. */
  failure?: ReactNode | readonly string[]
  /** Something is lost by it: the button is red, and the focus lies on the way back. */
  isDangerous?: boolean
  /** Say beside it why. */
  isActionDisabled?: boolean
  /** The way back stays open while the action runs: `onClose` ends it. */
  canStop?: boolean
  /** Something else in the dialog is at work: until then nothing leads out of it. */
  isBusy?: boolean
  /** The word on the way back: "Cancel", without an action "Close". */
  cancel?: TextKey
  /** Further buttons, at the left. */
  otherButtons?: ReactNode
  size?: ModalProps['size']
  /** Where the focus goes first; without it to the first field, or else to the way back. */
  firstFocus?: 'cancel' | 'action'
  /** A click beside it closes it; else only one that has no action, so that nothing typed is lost. */
  closeOnClickOutside?: boolean
}

/** Leaving the screen is asked about until the answer is called. */
function guardTyped() {
  const typed: Editable = { markDirty: () => true, markClean: () => dirtyState.markClean(typed) }
  dirtyState.hold(typed)
  return typed.markClean
}

/**
 * A dialog begins in its first field, not on a link, tab or button above it. A question has no field and begins on "Cancel": a
 * second press of Enter, meant for the form before, must not say yes to what nobody has read.
 */
function markFirstField(form: HTMLFormElement | null) {
  if (form?.querySelector('[data-autofocus]')) return
  const field = form?.querySelector(':is(input, textarea):enabled:not([type=hidden], [type=file])')
  const wayBack = [...(form?.querySelectorAll('button:not([type=submit])') ?? [])].at(-1)
  ;(field ?? wayBack)?.setAttribute('data-autofocus', 'true')
}

/** Every dialog: title, content, and at the bottom right the way back and the action. */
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

  // While it runs its button can't hold the focus, which would go on behind the dialog that stays open.
  const pressed = useRef<HTMLElement>(null)
  useEffect(() => {
    if (isRunning || !pressed.current || document.activeElement !== document.body) return
    pressed.current.focus()
    // It may be gone: what is done isn't offered again.
    catchFocus()
  }, [isRunning])

  /** Who presses Cancel means it. Escape and a press beside the dialog happen, and "Close" doesn't say that anything is dropped. */
  async function close(isMeant = false) {
    if (isHeld) return
    if (!isMeant && (form?.hasChanges || hasTyped) && !(await mayLeave())) return
    if (form) dirtyState.markClean(form)
    onClose()
  }

  async function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // A form around the place from which the dialog was opened must not hear of it.
    event.stopPropagation()
    // What can't be read isn't replaced by what was there before.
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
      <form ref={markFirstField} noValidate onSubmit={(event) => void submit(event)}>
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
