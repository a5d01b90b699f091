import '../offline/CacheCleaner'
import '../screens/day/NurseDay'
import { phoneScreens } from './phoneScreens'
import { screens } from './screens'

/* Bundles everything that a carer's day starts with, because an old phone loads many small files more slowly. */
Object.assign(screens, phoneScreens)

export { vlApp } from './vlApp'
