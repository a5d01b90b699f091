import { EUserRoleAdmin, EUserRoleManager, EUserRoleSuperAdmin } from '../../common/constants'

const planners = [EUserRoleManager, EUserRoleAdmin, EUserRoleSuperAdmin]

/** Client coordinators read the plan. */
export const mayPlan = (role: string | null) => planners.includes(role ?? '')
