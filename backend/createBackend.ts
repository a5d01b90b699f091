import { Backend } from './backend'
import { administrationRecord } from './resources/administrationRecord'
import { assignment } from './resources/assignment'
import { audit } from './resources/audit'
import { carerVisits } from './resources/carerVisits'
import { careplans } from './resources/careplans'
import { catalogues } from './resources/catalogues'
import { clientNotes } from './resources/clientNotes'
import { clients } from './resources/clients'
import { contacts } from './resources/contacts'
import { copyDay } from './resources/copyDay'
import { dashboard } from './resources/dashboard'
import { exports } from './resources/export'
import { files } from './resources/files'
import { frequency } from './resources/frequency'
import { holidays } from './resources/holidays'
import { imports } from './resources/import'
import { interruptions } from './resources/interruptions'
import { lostPassword } from './resources/lostPassword'
import { medicationRegister } from './resources/medicationRegister'
import { medicines } from './resources/medicines'
import { messages } from './resources/messages'
import { notifications } from './resources/notifications'
import { outside } from './resources/outside'
import { pictures } from './resources/pictures'
import { planning } from './resources/planning'
import { preferences } from './resources/preferences'
import { reminders } from './resources/reminders'
import { reports } from './resources/reports'
import { riskAssessmentForms } from './resources/riskAssessmentForms'
import { riskAssessments } from './resources/riskAssessments'
import { riskTypes } from './resources/riskTypes'
import { search } from './resources/search'
import { sensors } from './resources/sensors'
import { services } from './resources/services'
import { settings } from './resources/settings'
import { signIn } from './resources/signIn'
import { sms } from './resources/sms'
import { teams } from './resources/teams'
import { users } from './resources/users'
import { visitPolls } from './resources/visitPolls'
import { visitReading } from './resources/visitReading'
import { visits } from './resources/visits'
import { visitTypes } from './resources/visitTypes'
import { visitValues } from './resources/visitValues'
import { vouchers } from './resources/vouchers'
import { workShifts } from './resources/workShifts'
import { workSlots } from './resources/workSlots'
import type { Settings } from './settings'
import { Store } from './store'
import { bringUpToDate } from './updates'

/** Every resource of the back end. Add yours here: a function that takes the Backend and adds its routes. */
const resources: ((backend: Backend) => void)[] = [
  signIn,
  lostPassword,
  settings,
  preferences,
  users,
  search,
  teams,
  catalogues,
  visitTypes,
  holidays,
  services,
  pictures,
  visits,
  carerVisits,
  visitValues,
  visitReading,
  visitPolls,
  assignment,
  copyDay,
  frequency,
  interruptions,
  workSlots,
  workShifts,
  planning,
  clients,
  contacts,
  clientNotes,
  medicines,
  medicationRegister,
  administrationRecord,
  careplans,
  messages,
  sms,
  notifications,
  reminders,
  dashboard,
  riskAssessmentForms,
  files,
  audit,
  imports,
  exports,
  riskTypes,
  riskAssessments,
  vouchers,
  outside,
  sensors,
  reports,
]

/** The whole back end, not listening yet. Tests run it in memory and send requests with `backend.app.inject(..)`. */
export function createBackend(settings: Settings, { store = new Store() }: { store?: Store } = {}) {
  return bringUpToDate(store, () => {
    const backend = new Backend(store, settings)
    for (const resource of resources) resource(backend)
    return backend
  })
}
