import '../offline/CacheCleaner'
import '../screens/day/NurseDay'
import { phoneScreens } from './phoneScreens'
import { screens } from './screens'

/* Bundles everything that a carer's day starts with, because an old phone takes longer over many small files. */
Object.assign(screens, phoneScreens)

export { vlApp } from './vlApp'
