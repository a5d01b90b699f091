import { runInAction } from 'mobx'
import { expect, it } from 'vitest'
import { vl } from '../../../common/vl'
import { openOffice } from '../../../model/office.fixture'
import { getUserSettings } from '../../../model/sharedData'
import { UserSettingsCollection } from '../../../model/settings/UserSetting'
import { isHelpNew, markHelpSeen } from './helps'

it('is announced until it was seen once, on whatever device', async () => {
  await openOffice('manager')
  await getUserSettings()
  expect(isHelpNew('clientCalendar_ui')).toBe(true)
  await Promise.all([markHelpSeen('clientCalendar_ui'), markHelpSeen('clientCalendar_ui')])
  runInAction(() => (vl.userSettingsCollection = new UserSettingsCollection()))
  await getUserSettings()
  expect([isHelpNew('clientCalendar_ui'), isHelpNew('nurseCalendar_ui')]).toEqual([false, true])
  expect(vl.userSettingsCollection!.filter((one) => one.get('type') === 'helper')).toHaveLength(1)
})
