import i18next from 'i18next'
import { language } from './language'
import { texts } from './texts'
import type { KeyPath, Text, Texts } from './types'

export { texts }
export { changeLanguage, followPhoneLanguage, language, languageFor, setLanguage } from './language'

export type TextKey = KeyPath<typeof texts>
export type Values = Record<string, unknown>

const isText = (entry: Text | Texts): entry is Text => typeof entry.en === 'string'

function bundle(group: Texts, pick: (text: Text) => string | undefined): Record<string, unknown> {
  const result: Record<string, unknown> = {}
  for (const [word, entry] of Object.entries(group)) {
    const value = isText(entry) ? pick(entry) : bundle(entry, pick)
    if (value !== undefined) result[word] = value
  }
  return result
}

void i18next.init({
  lng: 'en-US',
  fallbackLng: 'en-US',
  initAsync: false,
  nsSeparator: false,
  resources: {
    'en-US': { translation: bundle(texts, (text) => text.en) },
    'fi-FI': { translation: bundle(texts, (text) => text.fi) },
    'en-IE': { translation: bundle(texts, (text) => text.ie) },
  },
  returnEmptyString: true,
})

/**
 * The text with its `__name__` places still open. The values are filled in afterwards and never reach the look-up:
 * what a person has typed into a name can't act as a place or as another text's key.
 */
export const openText = (key: string, { count, context }: Values = {}) =>
  i18next.t(key, { lng: language(), count: count as number, context: context as string })

/** Fills the `__name__` places; one without a value stays. */
export const fillPlaces = (text: string, values: Values = {}) =>
  text.replace(/__(.+?)__/g, (place, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : place,
  )

/** The text of a key in the present language, with its `__name__` places filled. Screens that read it follow the language. */
export const t = (key: TextKey, values?: Values) => tKey(key, values)

/** The same for a key put together in the code ("errors." + code). Without such a text the key itself comes back. */
export const tKey = (key: string, values?: Values) => fillPlaces(openText(key, values), values)

export const hasText = (key: string) => i18next.exists(key, { lng: language() })

/** The tenant's own labels of the custom fields: by language and by field key, read as "custom1.<key>.c1". */
export function setCustomLabels(labels: Record<string, Record<string, Record<string, unknown>>>) {
  for (const code of new Set([...Object.keys(i18next.store.data), ...Object.keys(labels)]))
    i18next.addResourceBundle(code, 'translation', { custom1: labels[code] ?? {} })
}
