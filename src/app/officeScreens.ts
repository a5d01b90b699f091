import { phoneScreens } from './phoneScreens'
import type { Screens } from './screens'

export const officeScreens: Screens = {
  ...phoneScreens,
  home: () => import('../screens/home/Home'),
  careplanPrint: () => import('../screens/careplan/CareplanPrintView'),
  reports: () => import('../screens/reports/Reports'),
  clientPage: () => import('../screens/clientPage/ClientPage'),
  nurseEdit: () => import('../screens/people/nurseEdit/NurseEdit'),
  nursePage: () => import('../screens/carerPage/NursePage'),
  clientCompactCreate: () => import('../screens/people/ClientCompactCreate'),
  clientEdit: () => import('../screens/people/clientEdit/ClientEdit'),
  people: () => import('../screens/people/PeopleScreen'),
  planning: () => import('../screens/planning/Planning'),
  teamEdit: () => import('../screens/people/TeamEdit'),
  userEdit: () => import('../screens/people/UserEdit'),
  contactHome: () => import('./ContactHome'),
  menu: () => import('./menu/Menu'),
  services: () => import('../screens/services/ServiceListView'),
  serviceEdit: () => import('../screens/services/ServiceEdit'),
  settings: () => import('../screens/settings/Settings'),
  visitMap: () => import('../screens/schedule/map/VisitMap'),
  menuContact: () => import('./menu/MenuContact'),
  signIn: () => import('../screens/signin/Login'),
}
