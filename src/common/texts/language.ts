import { observable, runInAction } from 'mobx'
import { preferredLanguage } from '../../platform/device'
import { getCookie, setCookie } from '../cookies'

const COOKIE = 'language'
const COOKIE_SECONDS = 9_000_000 * 60

/** The language in the page's address, or else the user's earlier choice, or else the browser's language. */
function languageAtStart(): string {
  if (typeof document === 'undefined') return 'en-US'
  const chosen = new URLSearchParams(location.search).get('lang') || getCookie(COOKIE)
  if (chosen) return chosen
  const known = navigator.languages.find((code) => /^(en|fi)\b/.test(code))
  return known?.startsWith('fi') ? 'fi-FI' : 'en-US'
}

const state = observable({ language: 'en-US' })

/** "en-US", "fi-FI" or "en-IE"; any other code shows the "en-US" texts. */
export const language = () => state.language

/** Some phones write "fi_FI". A code that the browser can't read would break every sorted list. */
function readable(code: string) {
  try {
    return Intl.getCanonicalLocales(code.replaceAll('_', '-'))[0]!
  } catch {
    return 'en-US'
  }
}

export function setLanguage(written: string) {
  const code = readable(written)
  runInAction(() => (state.language = code))
  // Screen readers use it for the pronunciation, and browsers don't offer to translate the page.
  if (typeof document !== 'undefined') document.documentElement.lang = code
}

setLanguage(languageAtStart())

/** Sets the language and remembers it for the next time. */
export function changeLanguage(code: string) {
  setLanguage(code)
  setCookie(COOKIE, code, COOKIE_SECONDS)
}

/** Organisations in Ireland get Irish English. */
export const languageFor = (country: string | null | undefined, code = language()) =>
  code === 'en-US' && country === 'IE' ? 'en-IE' : code

/** Switches to the phone's language if its shell reports one. */
export async function followPhoneLanguage() {
  const code = await preferredLanguage().catch(() => '')
  // Some phones leave out the country.
  if (code) setLanguage(code === 'fi' ? 'fi-FI' : code)
}
