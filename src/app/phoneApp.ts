import '../offline/CacheCleaner'
import '../screens/day/NurseDay'
import { phoneScreens } from './phoneScreens'
import { screens } from './screens'

/*
 * Bundles everything that a carer's day starts with, because an old phone loads many small files more slowly. Load it
 * only once the stored user is known: the cache immediately asks whose data it holds.
 */
Object.assign(screens, phoneScreens)

export { vlApp } from './vlApp'
