import { SegmentedControl, Stack, Text } from '@mantine/core'
import {
  getDateFromModelDateString,
  getDayAfter,
  getModelDateString,
  getMonthEnd,
  getMonthStart,
} from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { PersonSum } from '../../../model/report/VisitReport'
import { useLoaded } from '../../../ui/useLoaded'
import {
  carerField,
  getHoursText,
  getReportAddress,
  hoursColumn,
  LeftOutNotice,
  personColumn,
  ReportPage,
  reportScreen,
  useFilters,
} from '../frame'
import { getSummary, type Days } from '../requests'
import { sumColumns } from './VisitSummary'

type Given = string | undefined

interface NurseVisitSummaryProps {
  personId: Given
  startDate: Given
  endDate: Given
  hours: Given
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    nurseVisitSummaryReport: NurseVisitSummaryProps
  }
}

const kinds = ['planned', 'reported', 'billed'] as const

const workTimeOf = ({ nurseId }: PersonSum) =>
  vl.nurseCollection?.get(nurseId)?.get('serviceInformation')?.monthlyWorkMinutes || null

/** Monthly working time can only be compared with the hours of one whole month. */
function isWholeMonth({ startDate, endDate }: Days) {
  const start = getDateFromModelDateString(startDate)!
  const last = getModelDateString(getDayAfter(getMonthEnd(start), -1))
  return getModelDateString(getMonthStart(start)) === startDate && last === endDate
}

/** The hours of each carer beside their monthly working time. */
const NurseVisitSummary = reportScreen(function NurseVisitSummary(props: NurseVisitSummaryProps) {
  const filters = useFilters(
    'reports/nursevisitsummary',
    ['personId', 'team', 'startDate', 'endDate', 'hours'],
    props,
  )
  const { days, values, change } = filters
  const hours = kinds.find((kind) => kind === values.hours) ?? 'billed'
  const loaded = useLoaded(JSON.stringify({ ...values, hours: null }), (signal) =>
    getSummary(days, 'carer', { nurseId: values.personId }, signal),
  )
  const { data } = loaded
  const canCompare = isWholeMonth(days)
  const difference = (row: PersonSum) => {
    const workTime = workTimeOf(row)
    return canCompare && workTime !== null ? row[hours] - workTime : null
  }
  return (
    <ReportPage
      title={`${t('people.carers')}: ${t('reports.visit summary.label')}`}
      filters={filters}
      fields={[carerField('personId')]}
      of={{ ...loaded, data: data?.rows }}
      columns={[
        personColumn<PersonSum>('carer', ({ nurseId }) => nurseId),
        ...sumColumns(),
        {
          ...hoursColumn<PersonSum>('workTime', t('reports.monthly work time'), workTimeOf, false),
          width: 150,
        },
        {
          ...hoursColumn<PersonSum>('difference', t('reports.difference'), difference, false),
          show: (row) => {
            const minutes = difference(row)
            return minutes === null ? '' : `${minutes > 0 ? '+' : ''}${getHoursText(minutes)}`
          },
        },
      ]}
      keyOf={({ nurseId }) => nurseId!}
      order={{ column: 'carer', isDescending: false }}
      onRowClick={({ nurseId }) => {
        const { startDate, endDate } = days
        const address = getReportAddress('reports/nurse', [startDate, endDate, null, String(nurseId), null])
        void vl.router?.navigate(address, { trigger: true })
      }}
      chosen={canCompare ? [[t('reports.hours'), t(`reports.${hours}`)]] : []}
      tools={
        <Stack gap={4}>
          <Text component="span" size="sm" fw={650}>
            {t('reports.hours')}
          </Text>
          <SegmentedControl
            aria-label={t('reports.hours')}
            value={hours}
            data={kinds.map((value) => ({ value, label: t(`reports.${value}`) }))}
            onChange={(value) => change({ hours: value })}
          />
        </Stack>
      }
      notice={<LeftOutNotice leftOut={data?.leftOut} days={days} by="carer" personId={values.personId} />}
    />
  )
})

export default NurseVisitSummary
