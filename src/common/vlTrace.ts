import { enableCrashReports, setReportedUser } from '../platform/crashReports'
import { deviceInformation } from '../platform/device'
import { getCountryCode, tenantSettings } from './properties'
import { signedInUser } from './signedIn'
import { vl } from './vl'

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Tells the crash reporter who is using the app, in which role and for which organisation. */
export function setUserData() {
  const user = signedInUser()
  const customerName = text(tenantSettings()?.get('customerName'))
  const page = vl.phoneApp ? 'PG' : location.hostname
  setReportedUser({
    identifier: `${page}@${customerName}/${String(user?.get('id') ?? '')}`,
    email: text(user?.get('email')),
    fullName: `${text(user?.get('lastname'))} ${text(user?.get('firstnames'))}`,
    firstName: text(user?.get('firstnames')),
    uuid: (vl.phoneApp && deviceInformation()?.uuid) || null,
    tags: [vl.userRole ?? '', customerName, location.hostname.split('.')[0]!],
  })
  enableCrashReports(true)
}

/** The user and the organisation, for usage reports. These need no names of people. */
export function getUserAndCustomer() {
  const settings = tenantSettings()
  return {
    user: signedInUser()?.get('id') ?? null,
    customer: text(settings?.get('customerName')),
    customerId: `${String(settings?.get('id') ?? '')}@${location.hostname}-${getCountryCode()}`,
  }
}

export function resetUser() {
  setReportedUser(null)
  enableCrashReports(false)
}
