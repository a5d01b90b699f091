import { runInAction } from 'mobx'
import { expect, it, vi } from 'vitest'
import { vl } from '../../../common/vl'
import { openOffice } from '../../../model/office.fixture'
import { UserSettingsCollection } from '../../../model/settings/UserSetting'
import { isHelperRead, setHelperRead } from '../../../model/settings/userProperties'
import { getUserSettings } from '../../../model/sharedData'

it('help is announced until it has been seen once, on any device', async () => {
  const office = await openOffice('manager')
  await getUserSettings()
  expect(isHelperRead('clientCalendar_ui')).toBe(false)
  setHelperRead('clientCalendar_ui')
  setHelperRead('clientCalendar_ui')
  // The second request changes the record of the first. Once it has gone out, both have been answered.
  await vi.waitFor(() =>
    expect(office.requests.filter((one) => /^(POST|PUT) prefs/.test(one))).toHaveLength(2),
  )
  runInAction(() => (vl.userSettingsCollection = new UserSettingsCollection()))
  await getUserSettings()
  expect([isHelperRead('clientCalendar_ui'), isHelperRead('nurseCalendar_ui')]).toEqual([true, false])
  expect(vl.userSettingsCollection!.filter((one) => one.get('type') === 'helper')).toHaveLength(1)
})
