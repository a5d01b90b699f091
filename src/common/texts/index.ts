import { language } from './language'
import { texts } from './texts'
import type { KeyPath, Text, Texts } from './types'

export { texts }
export { changeLanguage, followPhoneLanguage, language, languageFor, setLanguage } from './language'

export type TextKey = KeyPath<typeof texts>
export type Values = Record<string, unknown>

type Labels = Record<string, Record<string, Record<string, unknown>>>
let customLabels: Labels = {}

/** Sets the organisation's labels for its custom fields, by language and field key. They are read as "custom1.<key>.c1". */
export const setCustomLabels = (labels: Labels) => void (customLabels = labels)

const follow = (key: string, from: unknown) =>
  key
    .split('.')
    .reduce<unknown>(
      (group, word) =>
        group && typeof group === 'object' && Object.hasOwn(group, word)
          ? group[word as keyof typeof group]
          : undefined,
      from,
    )

const isText = (found: unknown): found is Text => typeof (found as Text | undefined)?.en === 'string'

function find(key: string): string | undefined {
  const code = language()
  if (key.startsWith('custom1.')) {
    const path = key.slice('custom1.'.length)
    // An organisation may label a field in one language only.
    const languages = [code, 'en-US', ...Object.keys(customLabels)]
    const labels = languages.map((one) => follow(path, customLabels[one]))
    return labels.find((label): label is string => typeof label === 'string' && label !== '')
  }
  const text = follow(key, texts satisfies Texts)
  if (!isText(text)) return undefined
  return code === 'fi-FI' ? text.fi : ((code === 'en-IE' ? text.ie : undefined) ?? text.en)
}

/**
 * The text of a key, with its `__name__` placeholders still open. The values are filled in later and never looked up,
 * so a name that somebody has typed can't act as a placeholder or as the key of another text.
 */
export function openText(key: string, { count, context }: Values = {}): string {
  const text =
    (context === undefined ? undefined : find(`${key}_${String(context)}`)) ??
    (count === undefined ? undefined : find(`${key}_${count === 1 ? 'one' : 'other'}`)) ??
    find(key)
  // A text may include another one, such as the label of the button that it mentions.
  return text?.replace(/\$t\((.+?)\)/g, (_whole, other: string) => openText(other)) ?? key
}

/** Fills in the `__name__` placeholders. One without a value stays. */
export const fillPlaces = (text: string, values: Values = {}) =>
  text.replace(/__(.+?)__/g, (place, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : place,
  )

/** The text of a key in the current language, with its placeholders filled in. Screens follow a change of language. */
export const t = (key: TextKey, values?: Values) => tKey(key, values)

/** The same for a key that the code puts together ("errors." + code). If there is no such text, it returns the key. */
export const tKey = (key: string, values?: Values) => fillPlaces(openText(key, values), values)

export const hasText = (key: string) => find(key) !== undefined

interface TextPiece {
  text: string
  /** The name of the tag around the piece: "link" for `<link>...</link>`. */
  tag?: string
}

/**
 * Splits a text with tags into pieces. The values are filled in afterwards and stay plain text, even if a client's name
 * contains a tag.
 */
export function richText(key: TextKey, values?: Values): TextPiece[] {
  const pieces: TextPiece[] = []
  const open = openText(key, values)
  let at = 0
  for (const { 0: whole, 1: tag, 2: inside, index } of open.matchAll(/<(\w+)>(.*?)<\/\1>/gs)) {
    if (index > at) pieces.push({ text: fillPlaces(open.slice(at, index), values) })
    pieces.push({ text: fillPlaces(inside!, values), tag })
    at = index + whole.length
  }
  if (at < open.length) pieces.push({ text: fillPlaces(open.slice(at), values) })
  return pieces
}
