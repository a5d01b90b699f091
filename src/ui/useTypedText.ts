import { useContext, useEffect, useId, useState } from 'react'
import { fieldMark } from './fieldMark'
import { makeUnreadTexts, setUnread, UnreadTextsContext } from './unreadTexts'

/**
 * What is typed into a field that holds no text but a date, a time or a number. `text` is the value in force; `read` takes what
 * was typed, or answers why it can't be taken: the text then stays, marked with the reason, and nothing is saved.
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
  // What no field shows any more must not hold up the save.
  useEffect(() => {
    if (isOutOfDate) setUnread(texts, name, null)
  }, [isOutOfDate, texts, name])
  // A field that only one dialog knows takes its text along; that of a form stays with the form.
  useEffect(() => () => setUnread(texts, id, null), [texts, id])

  return {
    /** For the input. */
    shown: {
      ...(unread && { ...fieldMark({ error: unread.reason }), 'data-unread': true }),
      value: typed ?? unread?.text ?? text,
    },
    type: setTyped,
    /** Reads it: when the field is left, or Enter pressed. */
    take() {
      if (typed === null) return
      const reason = typed === text ? null : read?.(typed)
      setUnread(texts, name, reason ? { text: typed, reason, over: text } : null)
      setTyped(null)
    },
    /** Another value has taken its place. */
    forget() {
      setUnread(texts, name, null)
      setTyped(null)
    },
  }
}
