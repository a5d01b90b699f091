import { Button, Text } from '@mantine/core'
import { IconRefresh, IconUserSearch } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { now } from '../../common/clock'
import { compareDays, getDateStart, getDayAfter } from '../../common/dates'
import { vent } from '../../common/events'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Nurse } from '../../model/user/Nurse'
import { VisitNurseCollection } from '../../model/visit/VisitNurseCollection'
import { trackPage } from '../../platform/analytics'
import { AlertArea } from '../../ui/AlertArea'
import { useLoaded } from '../../ui/useLoaded'
import { DayHeader } from './DayHeader'
import { TimeZoneWarning } from './DayWarnings'
import classes from './NurseDay.module.css'
import { NurseDayList } from './NurseDayList'
import { UserListView } from './UserListView'
import { getWorkHours } from './workHours'

declare module '../../common/screenProps' {
  interface ScreenProps {
    otherCarersVisits: NoProps
  }
}

/** The visits of a colleague on one day; the signed-in carer can take them. */
const DailyScheduleView = observer(function DailyScheduleView() {
  const [day, setDay] = useState(() => getDateStart(now()))
  const [carer, setCarer] = useState<Nurse | null>(null)
  const [isChoosing, setChoosing] = useState(false)
  useEffect(() => {
    if (vl.phoneApp) trackPage('Nurse day')
  }, [])
  const loaded = useLoaded(`${carer?.id}/${day.getTime()}`, async () => carer && loadDay(carer.id!, day))
  const { data, error, isLoading, reload } = loaded
  const moveBy = (days: number) => setDay((last) => getDayAfter(last, days))

  return (
    <>
      <TimeZoneWarning />
      <div className={classes.choice}>
        <Button
          variant="default"
          fullWidth
          leftSection={<IconUserSearch />}
          onClick={() => setChoosing(true)}
        >
          {carer?.getFullName() ?? t('functions.select carer')}
        </Button>
      </div>
      <DayHeader
        startDate={day}
        isToday={compareDays(day, now())}
        isRefreshing={carer !== null && isLoading}
        prevDay={() => moveBy(-1)}
        nextDay={() => moveBy(1)}
        setToday={() => setDay(getDateStart(now()))}
      />
      {!carer && <Text className={classes.nobody}>{t('reports.monthly.no carer selected')}</Text>}
      {carer && (data || isLoading) && (
        <NurseDayList
          visits={data?.visits.models ?? []}
          isLoading={!data}
          selectedDate={day}
          time={now()}
          visitInfo
          visitListCarerId={carer.id!}
          filterEvents
        />
      )}
      <div className={classes.below}>
        <Button variant="default" leftSection={<IconRefresh />} disabled={!carer} onClick={reload}>
          {t('functions.refresh')}
        </Button>
        {/* Beside the button, since nobody would see it above the list. */}
        <AlertArea>{error !== undefined && failureText(error)}</AlertArea>
        <Text>
          {t('nurses.completed work hours')}:{' '}
          <strong>{data?.hours ?? (carer && isLoading ? t('general.loading') : '-')}</strong>
        </Text>
      </div>
      {isChoosing && (
        <UserListView
          mode="carer"
          hiddenUserIds={[vl.user.id]}
          onSelect={setCarer}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  )
})

/** Straight from the back end: a colleague's day is not kept on the phone. */
async function loadDay(nurseId: number, startTime: Date) {
  const visits = new VisitNurseCollection([], { nurseId, startTime, endTime: getDayAfter(startTime, 1) })
  try {
    await visits.fetch()
  } catch (error) {
    if (error instanceof RequestError && error.status === 0) vent.fire('network:offline', error)
    throw error
  }
  vent.fire('network:success')
  // The hours stay as they were loaded: a visit that the carer takes only leaves the list.
  return { visits, hours: getWorkHours(visits, nurseId) }
}

function failureText(error: unknown) {
  if (!(error instanceof RequestError)) return t('general.unexpected error')
  if (error.status === 0) return t('general.network connection lost')
  return t(error.status >= 500 ? 'general.unexpected error' : 'general.could not fetch data')
}

export default DailyScheduleView
