import { observable, runInAction, type ObservableMap } from 'mobx'
import { createContext } from 'react'

interface UnreadText {
  text: string
  /** Why the text can't be read, and what it should look like. */
  reason: string
  /** What the field would show without this text. Once that changes, the text is out of date. */
  over: string
}

/** Typed texts that can't be read, by field. Nothing is saved as long as there is one. */
export type UnreadTexts = ObservableMap<string, UnreadText>

export const makeUnreadTexts = (): UnreadTexts => observable.map<string, UnreadText>({}, { deep: false })

/** Stores a field's unreadable text, or forgets it if `unread` is null. */
export function setUnread(texts: UnreadTexts, name: string, unread: UnreadText | null) {
  runInAction(() => {
    if (unread) texts.set(name, unread)
    else texts.delete(name)
  })
}

/** Where the fields of a form or dialog keep their unreadable texts, so that none are lost when a tab closes. */
export const UnreadTextsContext = createContext<UnreadTexts | null>(null)
