import 'react-dom/client'
import { officeScreens } from './officeScreens'
import { screens } from './screens'

/*
 * Bundles the screens that nearly everybody in the office opens, because many small files load slowly. React is only
 * imported so that it goes into the file that the sign-in and this part share: most updates leave that one unchanged.
 */
Object.assign(screens, officeScreens)

export { vlApp } from './vlApp'
