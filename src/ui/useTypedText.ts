import { useContext, useEffect, useId, useState } from 'react'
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
  const texts = useContext(UnreadTextsContext) ?? ownTexts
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

  return {
    /** Props for the input. */
    shown: {
      ...(unread && { ...fieldMark({ error: unread.reason }), 'data-unread': true }),
      value: typed ?? unread?.text ?? text,
    },
    type: setTyped,
    /** Reads the text. Call it when the user leaves the field or presses Enter. */
    take() {
      if (typed === null) return
      const reason = typed === text ? null : read?.(typed)
      setUnread(texts, name, reason ? { text: typed, reason, over: text } : null)
      setTyped(null)
    },
    /** Drops the text, because another value has replaced it. */
    forget() {
      setUnread(texts, name, null)
      setTyped(null)
    },
  }
}
