import { EUserRoleSuperAdmin } from '../../common/constants'
import { isPropertyEnabled } from '../../common/properties'
import {
  EPropertyEnableClientAccessLog,
  EPropertyEnableProductReport,
  EPropertyEnableVisitSummaryReport,
} from '../../common/propertyNames'
import { administrators } from '../../common/signedIn'
import type { TextKey } from '../../common/texts'

interface ReportLink {
  label: TextKey
  to: string
  roles?: string[]
  /** A property of the organisation that must be on. */
  property?: string
}

interface ReportGroup {
  heading: TextKey
  roles?: string[]
  reports: ReportLink[]
}

const groups: ReportGroup[] = [
  {
    heading: 'reports.labels.client',
    reports: [
      { label: 'reports.product.label', to: '#reports/product', property: EPropertyEnableProductReport },
      {
        label: 'reports.visit summary.label',
        to: '#reports/clientvisitsummary',
        property: EPropertyEnableVisitSummaryReport,
      },
      { label: 'reports.monthly.label', to: '#reports/client' },
      { label: 'reports.labels.absence', to: '#reports/clientabsences' },
      { label: 'reports.labels.diary', to: '#reports/clientdiarynotes' },
      {
        label: 'reports.labels.access log',
        to: '#reports/clientaccesslog',
        roles: administrators,
        property: EPropertyEnableClientAccessLog,
      },
    ],
  },
  {
    heading: 'reports.labels.nurse',
    reports: [
      { label: 'reports.product.label', to: '#reports/nurseproduct' },
      { label: 'reports.visit summary.label', to: '#reports/nursevisitsummary' },
      { label: 'reports.monthly.label', to: '#reports/nurse' },
      { label: 'reports.labels.absence', to: '#reports/nurseabsences' },
      { label: 'reports.labels.compliance', to: '#reports/compliances' },
      { label: 'reports.labels.work shift and mileage', to: '#reports/workshifts' },
    ],
  },
  {
    heading: 'nav.reports',
    roles: [EUserRoleSuperAdmin],
    reports: [{ label: 'reports.visit report builder.label', to: '#reports/visitreportbuilder' }],
  },
]

/** The reports that a role can open, in groups. */
export function getReportGroups(role: string | null) {
  const isFor = ({ roles }: { roles?: string[] }) => !roles || roles.includes(role ?? '')
  return groups.filter(isFor).map(({ heading, reports }) => ({
    heading,
    reports: reports.filter(
      (report) => isFor(report) && (!report.property || isPropertyEnabled(report.property)),
    ),
  }))
}
