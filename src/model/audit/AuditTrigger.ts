import { now } from '../../common/clock'
import { EUserRoleCarer, EUserRoleContact } from '../../common/constants'
import { trackErrorMsg } from '../../common/errorReports'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyEnableClientAccessLog } from '../../common/propertyNames'
import { vl } from '../../common/vl'
import type { AuditCategory } from './AuditRecord'
import { ClientAudit } from './ClientAudit'

/** Reports to the back end who has read which client's data, if the organisation keeps an access log. */
export const AuditTrigger = {
  CATEGORY_ALL: 'ALL',
  CATEGORY_PATIENT_INFORMATION: 'PATIENT_INFORMATION',
  CATEGORY_CARE_PLAN_INFORMATION: 'CARE_PLAN_INFORMATION',
  CATEGORY_MEDICATION_INFORMATION: 'MEDICATION_INFORMATION',

  /** Call this once the data is on the screen. It runs in the background and never fails for the caller. */
  triggerClientRead(clientId: number | null | undefined, category: AuditCategory) {
    const { user, userRole } = vl
    if (!isPropertyEnabled(EPropertyEnableClientAccessLog) || userRole === EUserRoleContact || !clientId)
      return
    const audit = new ClientAudit({
      operation: 'READ',
      usage: userRole === EUserRoleCarer ? 'PATIENT_CARE' : 'ADMINISTRATIVE',
      category,
      timestamp: now(),
      client: { clientId, name: null, teamName: null },
      user: { userId: user.id, name: user.getFullName(), username: user.get('username') },
    })
    audit.save().catch(() => trackErrorMsg('Audit save error'))
  },
} as const
