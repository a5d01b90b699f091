/** A text in its languages. `ie` is only for texts that differ in Irish English. */
export interface Text {
  en: string
  fi: string
  ie?: string
}

export interface Texts {
  [keyWord: string]: Text | Texts
}

/**
 * The paths of all keys in a group, joined by ".". The texts of a plural, "_one" and "_other", share the key without
 * that ending. So do numbered texts ("weekday_0", "weekday_1" ...), which are chosen by the number in `context`.
 */
export type KeyPath<T> = {
  [K in keyof T & string]: T[K] extends Text
    ? K extends `${infer Stem}_one` | `${infer Stem}_other` | `${infer Stem}_0`
      ? Stem | K
      : K
    : `${K}.${KeyPath<T[K]>}`
}[keyof T & string]
