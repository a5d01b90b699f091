import i18next from 'i18next'
import { observable, runInAction } from 'mobx'
import form from './form'
import general from './general'
import type { KeyPath, Text, Texts } from './types'

export const texts = { form, general } satisfies Texts

export type TextKey = KeyPath<typeof texts>
export type Language = 'en-US' | 'fi-FI' | 'en-IE'

const isText = (entry: Text | Texts): entry is Text => typeof entry.en === 'string'

function bundle(group: Texts, pick: (text: Text) => string | undefined): Record<string, unknown> {
  const result: Record<string, unknown> = {}
  for (const [word, entry] of Object.entries(group)) {
    const value = isText(entry) ? pick(entry) : bundle(entry, pick)
    if (value !== undefined) result[word] = value
  }
  return result
}

const state = observable({ language: 'en-US' as Language })

void i18next.init({
  lng: state.language,
  fallbackLng: 'en-US',
  initAsync: false,
  resources: {
    'en-US': { translation: bundle(texts, (text) => text.en) },
    'fi-FI': { translation: bundle(texts, (text) => text.fi) },
    'en-IE': { translation: bundle(texts, (text) => text.ie) },
  },
  returnEmptyString: true,
  // Every text is drawn as text, never as markup.
  interpolation: { prefix: '__', suffix: '__', escapeValue: false },
})

export const language = () => state.language

export function setLanguage(next: Language) {
  void i18next.changeLanguage(next)
  runInAction(() => (state.language = next))
}

type Values = Record<string, unknown>

/** The text of a key in the present language, with its `__name__` places filled. Screens that read it follow the language. */
export const t = (key: TextKey, values?: Values) => tKey(key, values)

/** The same for a key put together in the code ("errors." + code). Without such a text the key itself comes back. */
export const tKey = (key: string, values?: Values) => i18next.t(key, { lng: state.language, ...values })

export const hasText = (key: string) => i18next.exists(key, { lng: state.language })
