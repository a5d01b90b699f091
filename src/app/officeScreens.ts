import * as clientPage from '../screens/clientPage/ClientPage'
import * as home from '../screens/home/Home'
import * as planning from '../screens/planning/Planning'
import * as menu from './menu/Menu'
import { phoneScreens } from './phoneScreens'
import type { Screens } from './screens'

export const officeScreens: Screens = {
  ...phoneScreens,
  home: () => Promise.resolve(home),
  careplanPrint: () => import('../screens/careplan/CareplanPrintView'),
  reports: () => import('../screens/reports/Reports'),
  monthlyReport: () => import('../screens/reports/visits/MonthlyReport'),
  visitSummaryReport: () => import('../screens/reports/visits/VisitSummary'),
  nurseVisitSummaryReport: () => import('../screens/reports/visits/NurseVisitSummary'),
  productReport: () => import('../screens/reports/visits/ProductReport'),
  absencesReport: () => import('../screens/reports/people/AbsencesReport'),
  diaryReport: () => import('../screens/reports/people/DiaryReport'),
  auditReport: () => import('../screens/reports/people/AuditReport'),
  compliancesReport: () => import('../screens/reports/people/CompliancesReport'),
  workShiftReport: () => import('../screens/reports/people/WorkShiftReport'),
  visitReportBuilder: () => import('../screens/reports/builder/VisitReportBuilder'),
  clientPage: () => Promise.resolve(clientPage),
  nurseEdit: () => import('../screens/people/nurseEdit/NurseEdit'),
  nursePage: () => import('../screens/carerPage/NursePage'),
  clientCompactCreate: () => import('../screens/people/ClientCompactCreate'),
  clientEdit: () => import('../screens/people/clientEdit/ClientEdit'),
  people: () => import('../screens/people/PeopleScreen'),
  planning: () => Promise.resolve(planning),
  teamEdit: () => import('../screens/people/TeamEdit'),
  import: () => import('../screens/interfaces/Import'),
  export: () => import('../screens/interfaces/Export'),
  velhoExport: () => import('../screens/interfaces/VelhoExport'),
  visitRoster: () => import('../screens/rosters/VisitRoster'),
  optimize: () => import('../screens/planning/tools/RunningAssignments'),
  userInitialize: () => import('../screens/people/UserInitialize'),
  contactProfile: () => import('../screens/people/ContactProfile'),
  accountSettings: () => import('../screens/administration/AccountSettings'),
  systemSettings: () => import('../screens/administration/SystemSettings'),
  systemAdminHome: () => import('../screens/administration/SystemAdminHome'),
  userEdit: () => import('../screens/people/UserEdit'),
  contactHome: () => import('./ContactHome'),
  menu: () => Promise.resolve(menu),
  services: () => import('../screens/services/ServiceListView'),
  serviceEdit: () => import('../screens/services/ServiceEdit'),
  settings: () => import('../screens/settings/Settings'),
  visitMap: () => import('../screens/schedule/map/VisitMap'),
  menuContact: () => import('./menu/MenuContact'),
}
