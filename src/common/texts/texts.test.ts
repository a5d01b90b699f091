import { afterEach, describe, expect, it } from 'vitest'
import { languageFor, setCustomLabels, setLanguage, t, texts, tKey } from '.'
import type { Text, Texts } from './types'

afterEach(() => setLanguage('en-US'))

describe('the text of a key', () => {
  it.each([
    ['en-US', 'calendar.month_names_short', { context: 11 }, 'Dec'],
    ['fi-FI', 'calendar.weekday_short', { context: 0 }, 'su'],
    ['en-US', 'visits.carers for this visit', { count: 1, date: '1 May' }, 'Carer for visit on 1 May'],
    ['en-US', 'visits.carers for this visit', { count: 0, date: '1 May' }, 'Carers for visit on 1 May'],
    ['fi-FI', 'visits.carers for this visit', { count: 2, date: '1.5.' }, 'Käynnin hoitajat 1.5.'],
    ['en-US', 'timeAge.minutes ago full', { count: 1 }, '1 minutes ago'],
    ['en-US', 'general.app updated', {}, "Start using the new version by pressing the 'Start using' button."],
    ['fi-FI', 'general.app updated', {}, "Ota uusi versio käyttöön painamalla 'Ota käyttöön'."],
    ['en-IE', 'form.addressPostalCode', {}, 'Post code / Eircode'],
    ['en-IE', 'general.yes', {}, 'Yes'],
    ['sv-SE', 'general.yes', {}, 'Yes'],
    ['fi-FI', 'errors.9999', {}, 'errors.9999'],
    ['fi-FI', 'errors.2006_2', {}, texts.errors['2006_2'].fi],
    ['en-US', 'datatables.infoPostFix', {}, ''],
    [
      'en-US',
      'errors.4002',
      { field: '$t(general.yes) __x__ $&' },
      "Value of the field '$t(general.yes) __x__ $&' is not unique.",
    ],
  ])('%s %s %o', (language, key, values, text) => {
    setLanguage(language)
    expect(tKey(key, values)).toBe(text)
  })
})

it('has the same placeholders and tags in every language', () => {
  const marks = (text: string) =>
    [...text.matchAll(/__.+?__|\$t\(.+?\)|<\/?\w+>|_[A-Z]+_/g)].map(String).sort()
  const differing: string[] = []
  const check = (group: Texts, path: string) => {
    for (const [word, entry] of Object.entries(group)) {
      if (typeof entry.en !== 'string') check(entry as Texts, `${path}${word}.`)
      else {
        const { en, fi, ie = en } = entry as Text
        if (`${marks(en)}` !== `${marks(fi)}` || `${marks(en)}` !== `${marks(ie)}`)
          differing.push(path + word)
      }
    }
  }
  check(texts, '')
  expect(differing).toEqual(['clients.birthday.birthday is today'])
})

it('turns US English into Irish English only for an organisation in Ireland', () => {
  expect(languageFor('IE', 'en-US')).toBe('en-IE')
  expect(languageFor('IE', 'fi-FI')).toBe('fi-FI')
  expect(languageFor('GB', 'en-US')).toBe('en-US')
  expect(languageFor('GB', 'en-IE')).toBe('en-IE')
})

it('takes the label of a custom field from another language if its own has none', () => {
  setCustomLabels({
    'en-US': { diet: { c1: '' }, pets: { c1: 'Pets' } },
    'fi-FI': { diet: { c1: 'Ruokavalio' }, pets: { c1: '' } },
  })
  expect(tKey('custom1.diet.c1')).toBe('Ruokavalio')
  setLanguage('fi-FI')
  expect(tKey('custom1.pets.c1')).toBe('Pets')
})

it("replaces one organisation's field labels with the next one's", () => {
  setCustomLabels({ 'en-US': { diet: { c1: 'Diet' } }, 'fi-FI': { diet: { c1: 'Ruokavalio' } } })
  setLanguage('fi-FI')
  expect(tKey('custom1.diet.c1')).toBe('Ruokavalio')
  setCustomLabels({ 'en-US': { pets: { c1: 'Pets' } } })
  expect(tKey('custom1.diet.c1')).toBe('custom1.diet.c1')
  expect(tKey('custom1.pets.c1')).toBe('Pets')
  expect(t('general.yes')).toBe('Kyllä')
})
