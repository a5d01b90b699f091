import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { now } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { t } from '../../../common/texts'
import { AlertArea } from '../../../ui/AlertArea'
import { useLoaded } from '../../../ui/useLoaded'
import {
  carerField,
  carerName,
  dayColumn,
  distanceColumn,
  hoursColumn,
  minutesBetween,
  ReportPage,
  reportScreen,
  spanColumn,
  textColumn,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getWorkShifts, type ShiftRow } from '../requests'
import classes from './people.module.css'

interface WorkShiftReportProps {
  carerId: string | undefined
  startDate: string | undefined
  endDate: string | undefined
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    workShiftReport: WorkShiftReportProps
  }
}

/** It is over, and nobody has reported it. */
const isOpen = ({ status, isAbsent, plannedEndTime }: ShiftRow) =>
  status !== 'OK' && !isAbsent && plannedEndTime! < now()

/** The reported times; where they are missing, that stands out. */
function reportedColumn(): ReportColumn<ShiftRow> {
  const span = spanColumn<ShiftRow>(
    'reported',
    t('reports.reported'),
    (shift) => shift.actualStartTime,
    (shift) => shift.actualEndTime,
  )
  const show = (shift: ShiftRow) =>
    isOpen(shift) ? (
      <span className={classes.state}>
        <IconAlertTriangleFilled size={16} aria-hidden className={classes.ending} />
        {t('reports.not reported')}
      </span>
    ) : shift.isAbsent ? (
      t('interruptions.interruption')
    ) : (
      span.show?.(shift)
    )
  return { ...span, width: 150, show }
}

const getColumns = (): ReportColumn<ShiftRow>[] => [
  dayColumn('day', t('visits.date'), (shift) => shift.plannedStartTime),
  textColumn('carer', t('nurses.nurse'), ({ nurseId }) => carerName(nurseId)),
  spanColumn(
    'planned',
    t('reports.planned'),
    (shift) => shift.plannedStartTime,
    (shift) => shift.plannedEndTime,
  ),
  {
    ...hoursColumn<ShiftRow>('plannedHours', t('reports.planned hours'), (shift) =>
      minutesBetween(shift.plannedStartTime, shift.plannedEndTime),
    ),
    width: 160,
  },
  reportedColumn(),
  hoursColumn('reportedHours', t('reports.reported hours'), (shift) =>
    minutesBetween(shift.actualStartTime, shift.actualEndTime),
  ),
  distanceColumn(
    'distance',
    t('workShift.travel report input topic'),
    ({ travelReport }) => travelReport.distance,
  ),
  hoursColumn('travelTime', t('workShift.travel time input topic'), ({ travelReport }) =>
    travelReport.travelTime ? travelReport.travelTime / TIME_MINUTE : null,
  ),
  textColumn('notes', t('visits.notes'), ({ notes }) => notes),
]

/** The carers' working time as planned and as reported, with their travel. */
const WorkShiftReport = reportScreen(function WorkShiftReport(props: WorkShiftReportProps) {
  const filters = useFilters('reports/workshifts', ['carerId', 'startDate', 'endDate'], props)
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), () => getWorkShifts(days, values.carerId))
  const shifts = loaded.data
  const open = shifts?.filter(isOpen) ?? []
  return (
    <ReportPage
      title={t('reports.labels.work shift and mileage')}
      filters={filters}
      fields={[carerField('carerId')]}
      of={{ ...loaded, data: shifts && [...open, ...shifts.filter((shift) => !isOpen(shift))] }}
      notice={
        open.length > 0 && (
          <AlertArea kind="warning">{t('reports.not reported shifts', { count: open.length })}</AlertArea>
        )
      }
      paperOrder={{ column: 'day', isDescending: false }}
      columns={getColumns()}
      keyOf={({ id, nurseId, recurrenceInfo, plannedStartTime }) =>
        id ?? [nurseId, recurrenceInfo?.recurrenceId, plannedStartTime].join('/')
      }
    />
  )
})

export default WorkShiftReport
