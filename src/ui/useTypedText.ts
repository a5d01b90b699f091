import { useContext, useEffect, useId, useState } from 'react'
import { t } from '../common/texts'
import { fieldMark } from './fieldMark'
import { makeUnreadTexts, setUnread, UnreadTextsContext } from './unreadTexts'

/**
 * Handles the typed text of a field whose value isn't text but a date, a time or a number. `text` is the current value.
 * `read` takes what was typed, or returns why it can't be used: the text then stays with that reason, and nothing is
 * saved.
 */
export function useTypedText(
  path: string | undefined,
  text: string,
  read: ((typed: string) => string | null) | undefined,
) {
  const [typed, setTyped] = useState<string | null>(null)
  const [ownTexts] = useState(makeUnreadTexts)
  const formTexts = useContext(UnreadTextsContext)
  const texts = formTexts ?? ownTexts
  const id = useId()
  const name = path ?? id
  const kept = texts.get(name)
  const unread = kept?.over === text ? kept : undefined
  const isOutOfDate = !!kept && !unread
  // A text that no field shows any more must not prevent saving.
  useEffect(() => {
    if (isOutOfDate) setUnread(texts, name, null)
  }, [isOutOfDate, texts, name])
  // A field without a path takes its text with it when it disappears. The text of a form's field stays with the form.
  useEffect(() => () => setUnread(texts, id, null), [texts, id])

  function take(written = typed) {
    if (written === null) return
    const isNew = written.trim() !== text
    // If the form accepts an empty field, its value changes, and this reason is out of date at once.
    const emptied = isNew && formTexts && !written.trim() ? t('validation.enter a value') : null
    const reason = (isNew && read?.(written)) || emptied
    setUnread(texts, name, reason ? { text: written, reason, over: text } : null)
    setTyped(null)
  }

  return {
    /** Props for the input. */
    shown: {
      ...(unread && fieldMark({ error: unread.reason })),
      'data-unread': unread && true,
      value: typed ?? unread?.text ?? text,
    },
    /** Call it when the text in the input changes. */
    type(input: HTMLInputElement) {
      // Browsers and their extensions fill in fields without the focus, which nobody will leave.
      if (document.activeElement === input) setTyped(input.value)
      else take(input.value)
    },
    /** Reads the text. Call it when the user leaves the field or presses Enter. */
    take: () => take(),
    /** Drops the text, because another value has replaced it. */
    forget() {
      setUnread(texts, name, null)
      setTyped(null)
    },
  }
}
