import { EUserRoleAdmin, EUserRoleSuperAdmin, EUserRoleSystemAdmin } from '../../common/constants'
import { vl } from '../../common/vl'

const writers = [EUserRoleAdmin, EUserRoleSuperAdmin, EUserRoleSystemAdmin]

/** Administrators write the settings, everybody else in the office reads them. */
export const mayChangeSettings = () => writers.includes(vl.userRole ?? '')
