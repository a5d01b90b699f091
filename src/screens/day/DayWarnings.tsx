import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { createCustom1Validators } from '../../common/customFields'
import {
  getCompanyTimeZoneOffset,
  getTimeZoneStringFromOffset,
  isOnCompanyTimeZone,
} from '../../common/dates'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyEnableTimeZoneCheck } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Nurse } from '../../model/user/Nurse'
import { AlertArea } from '../../ui/AlertArea'
import { RichText } from '../../ui/RichText'

/** Whether a required field that the carer can fill in on the profile is empty. */
const isCustomDataInputRequired = () =>
  new Nurse(vl.user.toJSON()).validateAllItems(createCustom1Validators({}, 'nurseCustom1Model', 'mobile')) !==
  undefined

/** What the carer should correct before the day begins. It is checked once, when the day is opened. */
export const DayWarnings = observer(function DayWarnings() {
  const [isProfileIncomplete] = useState(isCustomDataInputRequired)
  const fix = vl.router?.hasScreen('profile') && (
    <Button variant="default" component="a" href="#profile">
      {t('functions.fix')}
    </Button>
  )
  return (
    <>
      {isProfileIncomplete && (
        <AlertArea kind="warning" button={fix}>
          <RichText text="visits.custom data missing" />
        </AlertArea>
      )}
      {isPropertyEnabled(EPropertyEnableTimeZoneCheck) && <TimeZoneWarning />}
    </>
  )
})

/** Shows when the device is in another time zone than the organisation. */
export const TimeZoneWarning = observer(function TimeZoneWarning() {
  const [isZoneWrong] = useState(() => !isOnCompanyTimeZone())
  if (!isZoneWrong) return null
  const timezone = getTimeZoneStringFromOffset(getCompanyTimeZoneOffset() ?? 0)
  return <AlertArea kind="warning">{t('login.time zone mismatch', { timezone })}</AlertArea>
})
