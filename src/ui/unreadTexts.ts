import { observable, runInAction, type ObservableMap } from 'mobx'
import { createContext } from 'react'

interface UnreadText {
  text: string
  /** Why it can't be taken, and how it should look. */
  reason: string
  /** What the field would show without it. Once that is something else, the text is out of date. */
  over: string
}

/** Texts that were typed and can't be read, by their field: as long as there is one, nothing is saved. */
export type UnreadTexts = ObservableMap<string, UnreadText>

export const makeUnreadTexts = (): UnreadTexts => observable.map<string, UnreadText>({}, { deep: false })

/** Keeps what can't be read of a field, or (null) forgets it. */
export function setUnread(texts: UnreadTexts, name: string, unread: UnreadText | null) {
  runInAction(() => {
    if (unread) texts.set(name, unread)
    else texts.delete(name)
  })
}

/** Where the fields of a form or dialog keep them: a tab that closes loses none. */
export const UnreadTextsContext = createContext<UnreadTexts | null>(null)
