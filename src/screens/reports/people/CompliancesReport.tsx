import { IconAlertTriangleFilled, IconX } from '@tabler/icons-react'
import { now } from '../../../common/clock'
import { getDayAfter, getModelDateString } from '../../../common/dates'
import { getPropertyIntValue } from '../../../common/properties'
import { ESettingsCertificationExpiryDateKey } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import {
  carerField,
  dayColumn,
  personColumn,
  ReportPage,
  reportScreen,
  teamField,
  textColumn,
  useFilters,
  type ReportColumn,
} from '../frame'
import { getCertifications, getMissingCertifications } from '../requests'
import { getCertificationRows, type CertificationRow } from './certificationRows'
import classes from './people.module.css'

interface CompliancesReportProps {
  teamId: string | undefined
  carerId: string | undefined
}

declare module '../../../common/screenProps' {
  interface ScreenProps {
    compliancesReport: CompliancesReportProps
  }
}

/** Visits are planned no further ahead. */
const daysAhead = 28

const signs = {
  ending: <IconAlertTriangleFilled size={16} aria-hidden className={classes.ending} />,
  coming: <IconAlertTriangleFilled size={16} aria-hidden className={classes.ending} />,
  expired: <IconX size={16} aria-hidden className={classes.expired} />,
  missing: <IconX size={16} aria-hidden className={classes.expired} />,
}

/** A valid certification shows no text, so that the others stand out. */
const stateText = ({ validity }: CertificationRow) =>
  validity === 'valid' ? '' : t(`reports.validity.${validity}`)

const getColumns = (): ReportColumn<CertificationRow>[] => [
  personColumn('carer', ({ nurseId }) => nurseId),
  textColumn('name', t('people.carer.certification'), ({ name }) => name),
  {
    ...textColumn('state', t('reports.status'), stateText, 180),
    show: (row) => (
      <span className={classes.state}>
        {row.validity !== 'valid' && signs[row.validity]}
        {stateText(row)}
      </span>
    ),
  },
  {
    ...dayColumn('expires', t('reports.valid until'), ({ expires }) => expires),
    width: 150,
  },
  {
    ...dayColumn('requiredOn', t('reports.next visit that requires it'), ({ requiredOn }) => requiredOn),
    width: 150,
  },
]

const CompliancesReport = reportScreen(function CompliancesReport(props: CompliancesReportProps) {
  useShared('compliancesCollection')
  const filters = useFilters('reports/compliances', ['teamId', 'carerId'], props)
  const { values } = filters
  const loaded = useLoaded(JSON.stringify([values.teamId, values.carerId]), async () => {
    const asked = { teamId: values.teamId, nurseId: values.carerId }
    const days = {
      startDate: getModelDateString(now()),
      endDate: getModelDateString(getDayAfter(now(), daysAhead)),
    }
    return Promise.all([getCertifications(asked), getMissingCertifications(days, asked)])
  })
  const warningDays = getPropertyIntValue(ESettingsCertificationExpiryDateKey) || 30
  const rows =
    loaded.data &&
    getCertificationRows(
      ...loaded.data,
      now(),
      warningDays,
      (id) => vl.compliancesCollection?.get(id)?.get('name') ?? null,
    )
  return (
    <ReportPage
      title={t('reports.labels.compliance')}
      filters={filters}
      fields={[teamField('teamId'), carerField('carerId')]}
      hasDays={false}
      of={{ ...loaded, data: rows }}
      columns={getColumns()}
      keyOf={({ nurseId, certificationId }) => `${nurseId}/${certificationId}`}
      order={{ column: 'carer', isDescending: false }}
    />
  )
})

export default CompliancesReport
