import { autorun } from 'mobx'
import { beforeEach, expect, test } from 'vitest'
import { isPropertyEnabled } from '../../common/properties'
import { language, setLanguage, tKey } from '../../common/texts'
import { vl } from '../../common/vl'
import type { CustomFieldModel, SettingsRecord } from './SettingsRecord'
import { clearSettings, settings, settingsStored, storeSettings } from './vlAppSettings'

beforeEach(() => {
  Object.assign(vl, { settings })
  clearSettings()
  setLanguage('en-US')
})

const store = (values: Partial<SettingsRecord>) => storeSettings(values as SettingsRecord)
const field = (key: string, c1: string, locale?: string, uiPlacement = '') =>
  ({ key, c1, locale, uiPlacement }) as CustomFieldModel

test('the settings of a sign-in apply until they are cleared, and observers follow them', () => {
  expect(settings().get('draggingResolutionMin')).toBe(5)
  expect(settingsStored()).toBe(false)
  const seen: unknown[] = []
  const stop = autorun(() => seen.push(isPropertyEnabled('demo')))
  store({ properties: [{ name: 'demo', type: '', value: 'true' }] })
  expect(settings()).toBe(settings())
  clearSettings()
  stop()
  expect(seen.filter((value, index) => value !== seen[index - 1])).toEqual([null, true, null])
})

test('settings for which a device has no room leave the earlier ones', () => {
  store({ country: 'IE' })
  const { setItem } = localStorage
  localStorage.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  expect(() => store({ country: 'FI' })).toThrow('full')
  localStorage.setItem = setItem
  expect(settings(true).get('country')).toBe('IE')
})

test('the password of the voucher system is never written to the device', () => {
  store({ properties: [{ name: 'PSOPPassword', type: '', value: 'secret' }] })
  expect(localStorage.getItem('settings')).not.toContain('secret')
})

test('each sign-in brings its own labels for custom fields', () => {
  store({ clientCustom1Model: [field('diet', 'Diet'), field('diet', 'Ruokavalio', 'fi-FI')] })
  settings()
  expect(tKey('custom1.diet.c1')).toBe('Diet')
  setLanguage('fi-FI')
  expect(tKey('custom1.diet.c1')).toBe('Ruokavalio')
  store({ nurseCustom1Model: [field('car', 'Car')] })
  settings()
  expect(tKey('custom1.car.c1')).toBe('Car')
  expect(tKey('custom1.diet.c1')).toBe('custom1.diet.c1')
})

test.each([
  ['IE', 'en-US', 'en-IE'],
  ['IE', 'fi-FI', 'fi-FI'],
  ['GB', 'en-US', 'en-US'],
] as const)('settings from %s change the language %s to %s', (country, before, after) => {
  setLanguage(before)
  store({ country })
  settings()
  expect(language()).toBe(after)
})

test('a removed visit type keeps its name but is no longer offered', () => {
  store({
    visitTypes: [
      { id: 2, nameEN: 'Night', removed: true },
      { id: 1, nameEN: 'Day', nameFI: 'Päivä' },
    ] as unknown as SettingsRecord['visitTypes'],
  })
  expect(settings().activeVisitTypes.map(({ id }) => id)).toEqual([1])
  expect([2, '1', 9].map((id) => settings().getVisitTypeNameById(id))).toEqual(['Night', 'Day', '-'])
})

test('adding a property with an existing name changes it', () => {
  const record = settings()
  record.addProperty({ name: 'demo', type: '', value: 'true' })
  record.addProperty({ name: 'demo', type: '', value: 'false' })
  expect(record.get('properties')).toEqual([{ name: 'demo', type: '', value: 'false' }])
  record.removeProperty({ name: 'demo' })
  expect(record.get('properties')).toEqual([])
})

test.each([
  ['custom1.ab.c1', 'mobile'],
  ['ab', 'mobile'],
  ['custom1.a.t1', 'web'],
  ['custom1.abc.c1', undefined],
])('the placement of %s is %s', (path, placement) => {
  store({
    clientCustom1Model: [
      field('a', 'A', 'fi-FI', 'web'),
      field('ab', 'AB', 'fi-FI', 'web'),
      field('ab', 'AB', 'en-US', 'mobile'),
    ],
  })
  expect(settings().getUiPlacementForClientCustomDataKey(path)).toBe(placement)
})
