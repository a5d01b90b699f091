import { Button, Text } from '@mantine/core'
import { IconRefresh } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { getTimeString } from '../../common/dates'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyMobileCanCreateEvents, EPropertyMobileCanCreateVisits } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import {
  getMedicationAdministrationCodesCollection,
  getMedicationFormCollection,
} from '../../model/sharedData'
import { trackPage } from '../../platform/analytics'
import { later } from '../../ui/later'
import { CarerDay } from './CarerDay'
import { DayHeader } from './DayHeader'
import { DayWarnings } from './DayWarnings'
import classes from './NurseDay.module.css'
import { NurseDayList } from './NurseDayList'
import { useSamePlace } from './useSamePlace'
import { WarningBar } from './WarningBar'

declare module '../../common/screenProps' {
  interface ScreenProps {
    day: { resetDay: boolean | undefined }
  }
}

const WorkShiftEditView = later(async () => (await import('./WorkShiftEditView')).WorkShiftEditView)

/** The carer's home screen: the visits and work shifts of one day. */
const NurseDay = observer(function NurseDay({ resetDay }: { resetDay?: boolean }) {
  const [day] = useState(() => new CarerDay({ resetDay }))
  useEffect(() => day.open(), [day])
  useEffect(() => {
    if (vl.phoneApp) trackPage('Nurse day')
    // Visits that are opened later, perhaps without network, need these lists.
    getMedicationFormCollection().catch(() => undefined)
    getMedicationAdministrationCodesCollection().catch(() => undefined)
  }, [])

  const { lastUpdateAt, isRefreshing, shown, editedWorkShift } = day
  useSamePlace(shown !== null && !editedWorkShift, day.startDate.getTime())
  const start = day.startDate.getTime()
  if (editedWorkShift)
    return (
      <>
        <WorkShiftEditView day={day} shift={editedWorkShift} />
        <WarningBar day={day} />
      </>
    )
  return (
    <>
      <DayWarnings />
      <DayHeader
        startDate={day.startDate}
        isToday={day.isToday}
        info={day.workTimes}
        isRefreshing={isRefreshing}
        prevDay={day.prevDay}
        nextDay={day.nextDay}
        setToday={day.setToday}
      />
      <NurseDayList
        visits={shown?.models ?? []}
        workShifts={day.shownWorkShifts?.models}
        editWorkShift={day.editWorkShift}
        isLoading={!shown}
        isMissing={day.isMissing}
        selectedDate={day.startDate}
        time={day.checkedAt}
      />
      <div className={classes.below}>
        <div className={classes.update}>
          <Button variant="default" leftSection={<IconRefresh />} onClick={day.refreshVisits}>
            {t('functions.refresh')}
          </Button>
          {lastUpdateAt && (
            <Text c="dimmed">{t('session.latest update', { time: getTimeString(lastUpdateAt) })}</Text>
          )}
        </div>
        <Text>
          {t('nurses.completed work hours')}: <strong>{day.workHours}</strong>
        </Text>
        <LinkButton property={EPropertyMobileCanCreateVisits} to={`visits/create/${start}`}>
          {t('visits.create visit')}
        </LinkButton>
        <LinkButton property={EPropertyMobileCanCreateEvents} to={`events/create/${start}`}>
          {t('visits.create event')}
        </LinkButton>
      </div>
      <WarningBar day={day} />
    </>
  )
})

interface LinkButtonProps {
  to: string
  /** The property that switches the link on. */
  property: string
  children: string
}

const LinkButton = observer(function LinkButton({ to, property, children }: LinkButtonProps) {
  if (!isPropertyEnabled(property) || !vl.router?.hasScreen(to)) return null
  return (
    <Button variant="default" component="a" href={`#${to}`}>
      {children}
    </Button>
  )
})

export default NurseDay
