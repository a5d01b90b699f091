import { now } from '../../common/clock'
import { ELanguageFI, TIME_MINUTE } from '../../common/constants'
import { errorLines, hasReason } from '../../common/errors'
import { request, RequestError } from '../../common/http'
import { getTimeZone } from '../../common/publicDates'
import { language, t } from '../../common/texts'
import { uiVersion } from '../../common/version'
import { trackLogin } from '../../platform/analytics'
import type { SignInAnswer } from '../../model/user/SignInAnswer'
import { storeSignIn, type Credentials } from './exchange'
import { EXPIRED_CREDENTIALSPIN, GENERAL_ERROR } from './refusals'

/** Clears this browser's storage when the user signs in to another organisation than last time. */
function forgetOtherOrganisation(id: unknown) {
  if (localStorage.getItem('settingid') === String(id)) return
  localStorage.clear()
  sessionStorage.clear()
  localStorage.setItem('settingid', String(id))
}

/** Signs in from a browser. Resolves once the data of the answer is stored. */
export async function signIn({ username, password, newPassword }: Credentials) {
  const time = now()
  const answer = await request<SignInAnswer>('login', {
    method: 'POST',
    form: {
      username,
      password,
      platform: 'Web-UI',
      clientTime: `${time},${new Date(time).getTimezoneOffset()}`,
      version: uiVersion,
      newPassword,
    },
    credentials: 'signIn',
  })
  const { settings, publicHolidays, tenantCreatedDate, intercomAppId, user, googleAnalyticsId } = answer.data
  forgetOtherOrganisation(settings.id)
  storeSignIn(answer)
  if (publicHolidays) localStorage.setItem('publicHolidays', JSON.stringify(publicHolidays))
  if (tenantCreatedDate) localStorage.setItem('tenantCreatedDate', String(tenantCreatedDate))
  if (intercomAppId) localStorage.setItem('intercomAppId', intercomAppId)
  trackLogin(user, googleAnalyticsId)
}

export const isExpired = (error: unknown) => hasReason(error, EXPIRED_CREDENTIALSPIN)

/** Explains "Device clock not in sync,<server time>,<largest difference in minutes>" to the user. */
function clockMessage(message: string) {
  const [systemTime, maxDiff] = message
    .split(',')
    .slice(1)
    .map((part) => part.trim())
  const serverTime = new Date(Number(systemTime))
  if (!systemTime || !maxDiff || Number.isNaN(serverTime.getTime())) return t('login.clock not in sync')
  return t('login.clock not in sync diff', {
    timeDiff: Math.floor((now() - serverTime.getTime()) / TIME_MINUTE),
    maxDiff,
    // The country isn't known before the sign-in.
    systemTime: serverTime.toLocaleString(language() === ELanguageFI ? ELanguageFI : 'en-GB', {
      dateStyle: 'medium',
      timeStyle: 'medium',
    }),
    timezone: getTimeZone(),
  })
}

/** What the form says about a refused sign-in. */
export function refusalLines(error: unknown, isChangingPassword = false): string[] {
  const { status = 500, statusText, responseJSON } = error instanceof RequestError ? error : {}
  // A proxy's page in place of an answer is like no network: nobody has judged the password.
  if (status === 0 || statusText === 'parsererror') return [t('general.network connection lost')]
  if (status >= 500 && status <= 600) return [t('general.unexpected error')]
  const reasons = responseJSON?.errors ?? {}
  const general = reasons[GENERAL_ERROR]
  if (String(general).includes('Device clock not in sync')) return [clockMessage(String(general))]
  if (general === 'Too many attempts') return [t('login.too many attempts')]
  // The page has been open since before an update.
  if (String(general).includes('Unsupported version')) return [t('general.unexpected error')]
  // A new password may be refused for reasons of its own: empty, too weak ...
  if (isChangingPassword && general === undefined && Object.keys(reasons).length) return errorLines(error)
  return [t('login.authentication failed')]
}
