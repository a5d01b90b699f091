import { officeScreens } from './officeScreens'
import { startPage } from './startPage'

void startPage(officeScreens)
