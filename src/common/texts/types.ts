/** One text in its languages, side by side; `ie` only where Irish English differs. */
export interface Text {
  en: string
  fi: string
  ie?: string
}

export interface Texts {
  [keyWord: string]: Text | Texts
}

/**
 * All key paths below a group, joined by ".". A plural's "_one" and "_other" are reached by their common key, and so is
 * a numbered row ("weekday_0", "weekday_1" ...) with the number as `context`.
 */
export type KeyPath<T> = {
  [K in keyof T & string]: T[K] extends Text
    ? K extends `${infer Stem}_one` | `${infer Stem}_other` | `${infer Stem}_0`
      ? Stem | K
      : K
    : `${K}.${KeyPath<T[K]>}`
}[keyof T & string]
