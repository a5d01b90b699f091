import { afterEach, expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { setLanguage } from '../../common/texts'
import { vl } from '../../common/vl'
import { getCustomAddressName } from './getCustomAddressName'

afterEach(() => setLanguage('en-US'))

const places: Record<string, Record<string, string>> = {
  7: { nameFI: 'Päiväkeskus', nameEN: 'Day centre' },
  8: { nameFI: 'Apteekki', nameEN: '' },
}

test.each([
  [3, 'Company office', 'Yrityksen toimisto'],
  ['7', 'Day centre', 'Päiväkeskus'],
  [8, 'Apteekki', 'Apteekki'],
  [99, '-', '-'],
  [null, '-', '-'],
])('place %s is called %s, in Finnish %s', (id, english, finnish) => {
  setTenantSettings({ companyAddress: { id: 3 } })
  const find = (key: number | string) => places[key] && { get: (name: string) => places[key]![name] }
  Object.assign(vl, { customVisitLocationCollection: { get: find } })
  expect(getCustomAddressName(id)).toBe(english)
  setLanguage('fi-FI')
  expect(getCustomAddressName(id)).toBe(finnish)
})
