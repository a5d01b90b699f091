import { Backend } from './backend'
import { catalogues } from './resources/catalogues'
import { preferences } from './resources/preferences'
import { signIn } from './resources/signIn'
import { teams } from './resources/teams'
import { users } from './resources/users'
import type { Settings } from './settings'
import { Store } from './store'

/** Every resource of the back end. Add yours here: a function that takes the Backend and adds its routes. */
const resources: ((backend: Backend) => void)[] = [signIn, preferences, catalogues, users, teams]

/**
 * The whole back end, not listening yet. Tests run it in memory: `createBackend(testSettings)` and then
 * `backend.app.inject(..)`.
 */
export function createBackend(settings: Settings, { store = new Store() }: { store?: Store } = {}) {
  const backend = new Backend(store, settings)
  for (const resource of resources) resource(backend)
  return backend
}
