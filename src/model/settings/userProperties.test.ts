import { afterEach, expect, test, vi } from 'vitest'
import { vl } from '../../common/vl'
import { UserSettingsCollection } from './UserSetting'
import { getUserProperty, setUserProperty, setUserPropertyCsvValue } from './userProperties'

afterEach(() => {
  vi.unstubAllGlobals()
  vl.userSettingsCollection = null
})

test('two quick changes create one preference, which keeps the last value', async () => {
  vl.userSettingsCollection = new UserSettingsCollection()
  const sent: [string, string, string][] = []
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    const record = JSON.parse(body as string) as { value: string }
    sent.push([method!, url, record.value])
    return new Response(JSON.stringify({ ...record, id: 8 }))
  })

  setUserProperty('optimizationValue', 'a')
  setUserProperty('optimizationValue', 'b')
  expect(getUserProperty('optimizationValue')).toBe('b')

  await vi.waitFor(() => expect(sent).toHaveLength(2))
  expect(sent).toEqual([
    ['POST', '/prefs', 'a'],
    ['PUT', '/prefs/8', 'b'],
  ])
  expect(getUserProperty('optimizationValue')).toBe('b')
})

test('without a signed-in user nothing is stored', () => {
  setUserPropertyCsvValue('reportingColumnOrder', ['a'])
  expect(getUserProperty('reportingColumnOrder')).toBeUndefined()
})
