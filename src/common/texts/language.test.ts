import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => vi.unstubAllGlobals())

/** Opens a page with an address, a cookie from earlier and the browser's preferred languages. */
async function openPage(
  search: string,
  cookie: string,
  languages: string[],
  phoneLanguage?: () => Promise<string>,
) {
  const page = { cookie, documentElement: { lang: '' } }
  vi.stubGlobal('document', page)
  vi.stubGlobal('location', { search })
  vi.stubGlobal('navigator', { languages })
  vi.stubGlobal('window', { velmoraShell: { preferredLanguage: phoneLanguage } })
  vi.resetModules()
  return { page, ...(await import('./language')) }
}

it.each([
  ['?lang=fi-FI', 'language=en-US', ['en-GB'], 'fi-FI'],
  ['', 'a=b; language=fi-FI', ['en-GB'], 'fi-FI'],
  ['', '', ['sv-SE', 'fi', 'en'], 'fi-FI'],
  ['', '', ['en-GB', 'fi'], 'en-US'],
  ['', '', ['fil-PH'], 'en-US'],
  ['?lang=fi_FI', '', ['en-GB'], 'fi-FI'],
  ['', 'language=?', ['fi'], 'en-US'],
])('address "%s", cookie "%s", browser %j: starts in %s', async (search, cookie, languages, started) => {
  const { page, language } = await openPage(search, cookie, languages)
  expect(language()).toBe(started)
  expect(page.documentElement.lang).toBe(started)
})

it("keeps the user's choice beyond the session", async () => {
  const { page, changeLanguage } = await openPage('', '', ['en'])
  changeLanguage('fi-FI')
  expect(page.cookie).toMatch(/^language=fi-FI;.*max-age=540000000/)
})

it("follows the phone's language if its shell reports one", async () => {
  for (const code of ['fi-FI', 'fi_FI', 'fi']) {
    const told = await openPage('', '', ['en'], async () => code)
    await told.followPhoneLanguage()
    expect(told.language()).toBe('fi-FI')
  }
  const failing = await openPage('', '', ['en'], () => Promise.reject(new Error('no service')))
  await failing.followPhoneLanguage()
  expect(failing.language()).toBe('en-US')
})
