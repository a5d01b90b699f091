import { SegmentedControl } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { now } from '../../../common/clock'
import { EUserRoleCarer } from '../../../common/constants'
import {
  compareDays,
  getDateFromModelDateString,
  getDateString,
  getDayAfter,
  getModelDateString,
  getWeekStart,
} from '../../../common/dates'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyClientScheduleMultiView } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import type { User } from '../../../model/user/User'
import { DateField, DateSteps } from '../../../ui/dates'
import { PrintHead, SheetHead } from '../../../ui/PrintHead'
import classes from './ClientSchedule.module.css'
import { ClientScheduleComponent } from './ClientScheduleComponent'
import { getWeeksAddress, readWeeks, weekCounts, type WeekCount } from './weekAddress'

type ClientScheduleProps = (
  { client: Client; carer?: undefined } | { client?: undefined; carer: User<any> }
) & {
  /** The query of the page's address: it names the day and how many weeks are shown. */
  queryParams?: Record<string, string | undefined>
  /** For a carer who looks at a client's week: nothing can be changed, and the address stays. */
  mobile?: boolean
}

const weekTexts = { 1: 'oneWeek', 2: 'twoWeeks', 4: 'fourWeeks' } as const

/** The calendar of a client or carer, with buttons to go through the weeks. The address always opens the same weeks again. */
export const ClientSchedule = observer(function ClientSchedule({
  client,
  carer,
  queryParams,
  mobile = false,
}: ClientScheduleProps) {
  const person = client ?? carer
  const [shown, setShown] = useState(() => readWeeks(queryParams))
  const page = getPage(client ? 'clients' : 'carers', person.id!)
  useEffect(() => {
    // Replaces the previous address, so that Back leaves the calendar.
    if (!mobile) void vl.router?.navigateTab(getWeeksAddress(page, shown), { replace: true })
  }, [page, shown, mobile])

  const date = getDateFromModelDateString(shown.date)!
  const monday = getWeekStart(date)
  const period = [monday, getDayAfter(monday, 7 * shown.weeks - 1)].map(getDateString).join(' - ')
  const show = (change: Partial<typeof shown>) => setShown((last) => ({ ...last, ...change }))
  const turn = (direction: 1 | -1) =>
    show({ date: getModelDateString(getDayAfter(date, 7 * shown.weeks * direction)), isPicked: false })
  // A phone has room for two days. Another week that opened at its Saturday would look empty, so it opens at its Monday.
  const first = shown.isPicked || compareDays(date, now()) ? date : monday
  return (
    <>
      {client ? (
        <PrintHead client={client} title={`${t('clients.tabs.calendar')} ${period}`} />
      ) : (
        // The page around this shows the carer's name.
        <SheetHead name={t('clients.tabs.calendar')} title={period} mark={carer.getFullName()} />
      )}
      <div className={`${classes.bar} doNotPrint`} data-phone={vl.phoneApp || undefined}>
        {isPropertyEnabled(EPropertyClientScheduleMultiView) && (
          <SegmentedControl
            // A phone has no room for several weeks.
            visibleFrom={vl.phoneApp ? 'sm' : undefined}
            value={String(shown.weeks)}
            onChange={(weeks) => show({ weeks: Number(weeks) as WeekCount })}
            data={weekCounts.map((count) => ({
              value: String(count),
              label: t(`form.schedule.${weekTexts[count]}`),
            }))}
          />
        )}
        <div className={classes.date}>
          <DateSteps onTurn={turn}>
            <DateField
              aria-label={t('visits.date')}
              value={shown.date}
              // When the field is emptied, the chosen day stays.
              onChange={(day) => day && show({ date: day, isPicked: true })}
              showDate
            />
          </DateSteps>
        </div>
      </div>
      <ClientScheduleComponent
        key={`${page}/${shown.weeks}`}
        person={person}
        size={shown.weeks * 7}
        date={first}
        mobile={mobile}
      />
    </>
  )
})

/** Carers have an address of their own for their week: they can't open the office's page of a carer. */
const getPage = (kind: 'clients' | 'carers', id: number) =>
  vl.userRole === EUserRoleCarer ? 'weeklyCalendar' : `people/${kind}/${id}/calendar`
