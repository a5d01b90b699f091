import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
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

/** Whether the profile lacks what the organisation wants every carer to fill in. */
function isCustomDataInputRequired() {
  const carer = new Nurse(vl.user.toJSON())
  carer.requireCustomFields(true)
  return Object.keys(carer.validate()?.messages ?? {}).some((field) => field.startsWith('custom1'))
}

/** What the carer should put right before the day begins; looked at once, when the day is opened. */
export const DayWarnings = observer(function DayWarnings() {
  const [isProfileIncomplete] = useState(isCustomDataInputRequired)
  const [isZoneWrong] = useState(
    () => isPropertyEnabled(EPropertyEnableTimeZoneCheck) && !isOnCompanyTimeZone(),
  )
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
      {isZoneWrong && (
        <AlertArea kind="warning">
          {t('login.time zone mismatch', {
            timezone: getTimeZoneStringFromOffset(getCompanyTimeZoneOffset() ?? 0),
          })}
        </AlertArea>
      )}
    </>
  )
})
