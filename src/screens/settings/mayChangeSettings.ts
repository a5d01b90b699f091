import { EUserRoleSystemAdmin } from '../../common/constants'
import { isAdministrator, isUserRole } from '../../common/signedIn'

/** Administrators write the settings, everybody else in the office reads them. */
export const mayChangeSettings = () => isAdministrator() || isUserRole(EUserRoleSystemAdmin)
