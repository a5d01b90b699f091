import { ELanguageFI, EUserRoleEnquiryAdmin } from '../../common/constants'
import { getCountryCode, isPropertyEnabled } from '../../common/properties'
import { EPropertyIntercomEnabled } from '../../common/propertyNames'
import { language } from '../../common/texts'
import { trackIntercomEvent } from '../../common/trackIntercomEvent'
import { uiVersion } from '../../common/version'
import { vl } from '../../common/vl'
import { openOutside } from '../../platform/links'
import { officeRoles } from '../routes'

/** Build settings name the help centre in Finnish, and for all other languages. Without one the app offers no help. */
export const getHelpAddress = () =>
  language() === ELanguageFI ? import.meta.env.VITE_SUPPORT_SITE_FI : import.meta.env.VITE_SUPPORT_SITE_EN

export function openHelpCentre() {
  const address = getHelpAddress()
  if (address && vl.userRole !== EUserRoleEnquiryAdmin) openOutside(address)
}

/** Tells the chat widget who the user is. The widget replaces the help centre. */
export function startChat() {
  const appId = localStorage.getItem('intercomAppId')
  const isWanted = officeRoles.includes(vl.userRole ?? '') && isPropertyEnabled(EPropertyIntercomEnabled)
  if (!isWanted || !appId) return
  const { user } = vl
  const settings = vl.settings()
  const createdAt = localStorage.getItem('tenantCreatedDate')
  trackIntercomEvent('boot', {
    app_id: appId,
    name: `${user.get('firstnames')} ${user.get('lastname')}`,
    user_id: `${user.id}@${location.hostname}`,
    email: user.get('email'),
    company: {
      type: 'company',
      name: settings.getCustomerName(),
      company_id: settings.getIntercomId(),
      remote_created_at: createdAt && new Date(Number(createdAt)),
      'Country code': getCountryCode(),
    },
    'User Role': vl.userRole,
    'UI Version': uiVersion,
  })
}

export const stopChat = () => trackIntercomEvent('shutdown')
