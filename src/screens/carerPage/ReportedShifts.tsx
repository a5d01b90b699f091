import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import {
  compareDays,
  getDateFromModelDateString,
  getDateString,
  getDayAfter,
  getModelDateString,
  getMonthStart,
  getShortTimeString,
  getShortTimeStringFromTimestamp,
  onCompanyClock,
} from '../../common/dates'
import { toTightLongDistanceString } from '../../common/distances'
import { t } from '../../common/texts'
import type { Nurse } from '../../model/user/Nurse'
import { isOpenShift } from '../../model/work/isOpenShift'
import { readShifts } from '../../model/work/readShifts'
import type { WorkShiftRecord } from '../../model/work/WorkRecord'
import { DateSteps, MonthField } from '../../ui/dates'
import { Empty } from '../../ui/Loadable'
import { DataTable, type Column } from '../../ui/table'
import { useFresh } from '../../ui/useFresh'
import classes from './carerPage.module.css'

const lengthOf = ({ actualStartTime, actualEndTime }: WorkShiftRecord) =>
  actualStartTime && actualEndTime ? actualEndTime - actualStartTime : 0

const getTotals = (shifts: readonly WorkShiftRecord[]) => {
  const sum = (read: (shift: WorkShiftRecord) => number) =>
    shifts.reduce((total, shift) => total + (read(shift) || 0), 0)
  return {
    hours: sum(lengthOf),
    distance: sum(({ travelReport }) => travelReport.distance),
    travelTime: sum(({ travelReport }) => travelReport.travelTime),
    passengers: sum(({ travelReport }) => travelReport.additionalPassengers),
  }
}

const monthAfter = (month: Date, months: number) =>
  new Date(month.getFullYear(), month.getMonth() + months, 1)

/** The shifts that the carer has reported for a month, and those that are missing. */
export async function readMonth(nurseId: number, month: Date) {
  // The organisation's month may begin earlier than this device's, or end later.
  const shifts = await readShifts(nurseId, getDayAfter(month, -1), getDayAfter(monthAfter(month, 1), 1))
  return shifts.filter(
    (shift) =>
      compareDays(getMonthStart(onCompanyClock(shift.plannedStartTime!)), month) &&
      (shift.status === 'OK' || isOpenShift(shift)),
  )
}

const times = (start: number | null, end: number | null) =>
  start && end ? [start, end].map((time) => getShortTimeString(onCompanyClock(time))).join('–') : '-'

/** The work shifts that a carer has reported for a month, with their totals. */
export const ReportedShifts = observer(function ReportedShifts({ carer }: { carer: Nurse }) {
  const [month, setMonth] = useState(() => getMonthStart(onCompanyClock(now())))
  const shifts = useFresh(`${carer.id} ${Number(month)}`, () => readMonth(carer.id!, month))
  const totals = getTotals(shifts.data ?? [])
  const columns: Column<WorkShiftRecord>[] = [
    {
      name: 'date',
      label: t('visits.date'),
      value: (shift) => shift.plannedStartTime,
      show: (shift) => getDateString(onCompanyClock(shift.plannedStartTime!)),
    },
    {
      name: 'planned',
      label: t('people.page.planned'),
      value: (shift) => times(shift.plannedStartTime, shift.plannedEndTime),
    },
    {
      name: 'reported',
      label: t('people.page.reported'),
      value: (shift) => times(shift.actualStartTime, shift.actualEndTime),
      show: (shift) =>
        isOpenShift(shift) ? (
          <span className={classes.missing}>
            <IconAlertTriangleFilled size={16} aria-hidden />
            {t('reports.not reported')}
          </span>
        ) : (
          times(shift.actualStartTime, shift.actualEndTime)
        ),
    },
    {
      name: 'hours',
      label: t('people.page.hours'),
      value: lengthOf,
      show: (shift) => !isOpenShift(shift) && getShortTimeStringFromTimestamp(lengthOf(shift), true),
      isNumber: true,
    },
    {
      name: 'distance',
      label: t('workShift.travel report input topic'),
      value: (shift) => shift.travelReport.distance,
      show: (shift) => !isOpenShift(shift) && toTightLongDistanceString(shift.travelReport.distance / 1000),
      isNumber: true,
    },
    {
      name: 'travelTime',
      label: t('workShift.travel time input topic'),
      value: (shift) => shift.travelReport.travelTime,
      show: (shift) =>
        !isOpenShift(shift) && getShortTimeStringFromTimestamp(shift.travelReport.travelTime, true),
      isNumber: true,
    },
    {
      name: 'passengers',
      label: t('workShift.travel report additional passengers'),
      value: (shift) => shift.travelReport.additionalPassengers || '',
      isNumber: true,
      width: 170,
    },
    { name: 'notes', label: t('workShift.travel report notes'), value: (shift) => shift.notes, width: '18%' },
  ]
  const turn = (months: number) => setMonth(monthAfter(month, months))
  return (
    <>
      <div className={classes.tools}>
        <DateSteps onTurn={turn}>
          <MonthField
            aria-label={t('people.page.month')}
            value={getModelDateString(month)}
            onChange={(day) => setMonth(getDateFromModelDateString(day)!)}
          />
        </DateSteps>
      </div>
      <DataTable
        of={shifts}
        columns={columns}
        keyOf={(shift) => shift.id ?? `${shift.recurrenceInfo?.recurrenceId}/${shift.plannedStartTime}`}
        order={{ column: 'date', isDescending: false }}
        empty={<Empty>{t('people.page.nothing reported')}</Empty>}
        totals={{
          date: t('people.page.total'),
          hours: getShortTimeStringFromTimestamp(totals.hours, true),
          distance: toTightLongDistanceString(totals.distance / 1000),
          travelTime: getShortTimeStringFromTimestamp(totals.travelTime, true),
          passengers: totals.passengers || '',
        }}
      />
    </>
  )
})
