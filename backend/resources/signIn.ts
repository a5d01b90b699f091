import type { FastifyRequest } from 'fastify'
import { TIME_MINUTE } from '../../src/common/constants'
import type { SignInAnswer } from '../../src/model/user/SignInAnswer'
import { uiVersion } from '../../src/common/version'
import type { Backend, Call } from '../backend'
import { asText } from '../fields'
import type { Account } from '../people'
import { Refusal } from '../refusal'
import { all, anybody } from '../roles'
import { checkNewSecret, isSecret, secretDigest } from '../secret'
import { publicHolidays } from './holidays'
import { readableSettings } from './settings'

/** The fields that this back end always sends. */
type Answer = SignInAnswer &
  Required<Pick<SignInAnswer, 'jwt' | 'version' | 'publicHolidays' | 'tenantCreatedDate'>>

function isOlder(version: string, least: string) {
  const [parts, required] = [version, least].map((text) => text.split('.').map(Number))
  for (const [place, wanted] of required!.entries()) {
    const part = parts![place] || 0
    if (part !== wanted) return part < wanted
  }
  return false
}

export function signIn(backend: Backend) {
  const { route, people, organisation, settings, sessions } = backend
  const { wrongTries } = sessions

  function checkDevice(version: string, clientTime: string) {
    const least = settings.minAppVersion
    if (least && isOlder(version, least)) throw new Refusal(400, 2000, `Unsupported version ${version}`)
    if (!clientTime) return
    const tolerance = settings.clockToleranceMinutes
    const difference = Math.abs(Number(clientTime.split(',')[0]) - backend.now())
    if (!(difference <= tolerance * TIME_MINUTE))
      throw new Refusal(400, 2000, `Device clock not in sync,${backend.now()},${tolerance}`)
  }

  /**
   * Counts tries apart if the request carries an earlier sign-in: a stranger who types a carer's username all day
   * mustn't keep that carer's phone locked at a client's door.
   */
  const triedBy = (account: Account | undefined, request: FastifyRequest) =>
    account && (sessions.earlierSignIn(account.id, request) ?? account.id)

  /** Returns the digest that the secret matches, and whether the new one is set already: the first answer may be lost. */
  async function checkSecret(
    { username, password, newPassword, ...device }: Record<string, unknown>,
    request: FastifyRequest,
  ) {
    checkDevice(asText(device.version), asText(device.clientTime))
    const account = people.signingIn(asText(username))
    wrongTries.check(triedBy(account, request))
    if (await isSecret(asText(password), account?.secret)) return { fitting: account!.secret }
    const isSet =
      newPassword !== undefined && (await isSecret(asText(newPassword), account?.secret)) && !account!.expired
    return isSet ? { fitting: account!.secret, isSet } : {}
  }

  function login({ body, request, reply, prepared }: Call<Record<string, unknown>>): Answer {
    const { fitting, isSet } = prepared as Awaited<ReturnType<typeof checkSecret>>
    let account = people.signingIn(asText(body.username))
    const tried = triedBy(account, request)
    // Of many tries at once, those that finish too late learn nothing.
    wrongTries.check(tried)
    if (!account || !fitting || fitting !== account.secret || account.person?.enabled === false) {
      // The new secret was compared as well.
      if (tried) wrongTries.add(tried, body.newPassword === undefined ? 1 : 2)
      throw new Refusal(400, 2000, 'Bad credentials')
    }
    wrongTries.forget(tried!)
    if (body.newPassword !== undefined && !isSet) {
      const secret = asText(body.newPassword)
      checkNewSecret(secret, account.role === 'ROLE_CARER')
      if (secret === body.password) throw new Refusal(400, 2028, 'It is the same as before')
      account = people.accounts.update({ ...account, secret: secretDigest(secret), expired: false })
      sessions.endOthersOf(account.id, request)
    } else if (account.expired) throw new Refusal(400, 1001, 'expired')

    return {
      user: people.recordOf(account),
      userRole: account.role,
      settings: readableSettings(backend, account.role),
      userAuthId: account.id,
      jwt: sessions.begin(account, body.rememberMe === '1', request, reply),
      version: uiVersion,
      publicHolidays: publicHolidays(backend, organisation.record.country),
      tenantCreatedDate: organisation.record.createdAt,
    }
  }

  route('POST', 'login', anybody, login, { prepare: checkSecret })

  route('OPTIONS', 'login', anybody, () => ({}))

  route('GET', 'logout', anybody, ({ request, reply }) => sessions.end(request, reply))

  route('POST', 'extendSession', all, ({ request, reply }) => sessions.prolong(request, reply, true), {
    newcomers: true,
  })

  route('GET', 'versionInfo', anybody, () => ({ version: uiVersion }))
}
