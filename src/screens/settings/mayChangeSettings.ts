import { EUserRoleSystemAdmin } from '../../common/constants'
import { isAdministrator, isUserRole } from '../../common/signedIn'

/** Administrators can change the settings; everybody else in the office can only read them. */
export const mayChangeSettings = () => isAdministrator() || isUserRole(EUserRoleSystemAdmin)
