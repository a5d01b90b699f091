import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { hashHistory } from '../../common/navigation/HashHistory'
import { setClock, setTime } from '../../common/clock'
import { vl } from '../../common/vl'
import { UserSettingsCollection } from '../../model/settings/UserSetting'
import { isSurveyDue, surveyShown } from './feedbackSurvey'

beforeEach(() => {
  setTime(new Date(2026, 4, 31, 12).getTime())
  let stored: object[] = []
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    if (!body) return Response.json(stored)
    stored = [{ ...JSON.parse(body as string), id: 1 }]
    return Response.json(stored[0])
  })
  Object.assign(vl, { userSettingsCollection: new UserSettingsCollection() })
})
afterEach(() => {
  setClock()
  vi.unstubAllGlobals()
})
const goOn = (days: number) => setTime(new Date(2026, 4, 31 + days, 12).getTime())

test('the first survey comes after 10 days, the next ones as often as the organisation wants', async () => {
  setTenantSettings({ properties: { userFeedbackFrequencyDays: '30' } })
  expect(await isSurveyDue()).toBe(false)
  goOn(9)
  expect(await isSurveyDue()).toBe(false)
  goOn(11)
  expect(await isSurveyDue()).toBe(true)
  await surveyShown()
  expect(await isSurveyDue()).toBe(false)
  goOn(40)
  expect(await isSurveyDue()).toBe(false)
  goOn(42)
  expect(await isSurveyDue()).toBe(true)
  hashHistory.fragment = 'visitroster/1780000000000'
  expect(await isSurveyDue()).toBe(false)
  hashHistory.fragment = ''
  for (const properties of [{ userFeedbackDisabled: '1', userFeedbackFrequencyDays: '30' }, {}] as Record<
    string,
    string
  >[]) {
    setTenantSettings({ properties })
    expect(await isSurveyDue()).toBe(false)
  }
})
