import { observable, runInAction } from 'mobx'
import { preferredLanguage } from '../../platform/device'
import { getCookie, setCookie } from '../cookies'

const COOKIE = 'language'
const COOKIE_SECONDS = 9_000_000 * 60

/** The page's address names the language, else the choice kept from earlier, else the browser. */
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

export function setLanguage(code: string) {
  runInAction(() => (state.language = code))
  // Screen readers pronounce by it, and the browser doesn't offer to translate the page.
  if (typeof document !== 'undefined') document.documentElement.lang = code
}

setLanguage(languageAtStart())

/** Sets the language and keeps it for later visits to the page. */
export function changeLanguage(code: string) {
  setLanguage(code)
  setCookie(COOKIE, code, COOKIE_SECONDS)
}

/** Tenants in Ireland read Irish English. */
export const languageFor = (country: string | null | undefined, code = language()) =>
  code === 'en-US' && country === 'IE' ? 'en-IE' : code

/** Takes the language that the phone is set to, when its shell tells one. */
export async function followPhoneLanguage() {
  const code = await preferredLanguage().catch(() => '')
  if (code) setLanguage(code)
}
