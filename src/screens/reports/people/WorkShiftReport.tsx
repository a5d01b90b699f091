import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { TIME_MINUTE } from '../../../common/constants'
import { inFinland } from '../../../common/properties'
import { t } from '../../../common/texts'
import { isOpenShift } from '../../../model/work/isOpenShift'
import type { ListedShiftRecord } from '../../../model/work/WorkRecord'
import { AlertArea } from '../../../ui/AlertArea'
import { useLoaded } from '../../../ui/useLoaded'
import {
  carerField,
  countColumn,
  dayColumn,
  distanceColumn,
  hoursColumn,
  minutesBetween,
  personColumn,
  ReportPage,
  reportScreen,
  spanColumn,
  textColumn,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getWorkShifts } from '../requests'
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

/** The reported times. Missing ones stand out. */
function reportedColumn(): ReportColumn<ListedShiftRecord> {
  const span = spanColumn<ListedShiftRecord>(
    'reported',
    t('reports.reported'),
    (shift) => shift.actualStartTime,
    (shift) => shift.actualEndTime,
  )
  const show = (shift: ListedShiftRecord) =>
    isOpenShift(shift) ? (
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

const passengersColumn = (): ReportColumn<ListedShiftRecord> => ({
  ...countColumn(
    'passengers',
    t('workShift.travel report additional passengers'),
    ({ travelReport }) => travelReport.additionalPassengers,
  ),
  width: 130,
  show: ({ travelReport }) => travelReport.additionalPassengers || '',
})

export const getColumns = (): ReportColumn<ListedShiftRecord>[] => [
  dayColumn('day', t('visits.date'), (shift) => shift.plannedStartTime),
  personColumn('carer', ({ nurseId }) => nurseId),
  spanColumn(
    'planned',
    t('reports.planned'),
    (shift) => shift.plannedStartTime,
    (shift) => shift.plannedEndTime,
  ),
  // An absence doesn't count as work, as on the carer's page.
  hoursColumn('plannedHours', t('reports.planned hours'), (shift) =>
    shift.isAbsent ? null : minutesBetween(shift.plannedStartTime, shift.plannedEndTime),
  ),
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
  // In Finland passengers raise the mileage allowance.
  ...(inFinland() ? [passengersColumn()] : []),
  textColumn('notes', t('visits.notes'), ({ notes }) => notes),
]

/** The carers' working time as planned and as reported, with their travel. */
const WorkShiftReport = reportScreen(function WorkShiftReport(props: WorkShiftReportProps) {
  const filters = useFilters('reports/workshifts', ['carerId', 'startDate', 'endDate'], props)
  const { days, values } = filters
  const loaded = useLoaded(JSON.stringify(values), () => getWorkShifts(days, values.carerId))
  const shifts = loaded.data
  const open = shifts?.filter(isOpenShift) ?? []
  return (
    <ReportPage
      title={t('reports.labels.work shift and mileage')}
      filters={filters}
      fields={[carerField('carerId')]}
      of={{ ...loaded, data: shifts && [...open, ...shifts.filter((shift) => !isOpenShift(shift))] }}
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
