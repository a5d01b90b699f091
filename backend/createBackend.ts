import { Backend } from './backend'
import { carerVisits } from './resources/carerVisits'
import { catalogues } from './resources/catalogues'
import { frequency } from './resources/frequency'
import { holidays } from './resources/holidays'
import { interruptions } from './resources/interruptions'
import { lostPassword } from './resources/lostPassword'
import { outside } from './resources/outside'
import { pictures } from './resources/pictures'
import { preferences } from './resources/preferences'
import { search } from './resources/search'
import { services } from './resources/services'
import { settings } from './resources/settings'
import { signIn } from './resources/signIn'
import { teams } from './resources/teams'
import { users } from './resources/users'
import { visitTypes } from './resources/visitTypes'
import { visitPolls } from './resources/visitPolls'
import { visitReading } from './resources/visitReading'
import { visits } from './resources/visits'
import { visitValues } from './resources/visitValues'
import { workShifts } from './resources/workShifts'
import { workSlots } from './resources/workSlots'
import type { Settings } from './settings'
import { Store } from './store'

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
  frequency,
  interruptions,
  workSlots,
  workShifts,
  outside,
]

/**
 * The whole back end, not listening yet. Tests run it in memory: `createBackend(testSettings)` and then
 * `backend.app.inject(..)`.
 */
export function createBackend(settings: Settings, { store = new Store() }: { store?: Store } = {}) {
  const backend = new Backend(store, settings)
  for (const resource of resources) resource(backend)
  return backend
}
