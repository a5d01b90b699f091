import { randomBytes, randomUUID } from 'node:crypto'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { now } from '../src/common/clock'
import { TIME_DAY, TIME_MINUTE } from '../src/common/constants'
import type { Account, People } from './people'
import type { Role } from './roles'
import { tokenDigest } from './secret'
import type { Settings } from './settings'
import type { Store, Table } from './store'
import { WrongTries } from './wrongTries'

/** The sender of a request, according to the session. */
export interface Person {
  id: number
  role: Role
  /** The account has no user record yet, and can do nothing but create it. */
  initialize?: boolean
}

/** Finds the person of a request by its credentials; null without valid ones. */
export type Authenticate = (
  request: FastifyRequest,
  reply: FastifyReply,
  options?: { tokenInAddress?: boolean },
) => Person | null

/** Proof of who sends a request. Credentials from one sign-in belong together. A key only allows choosing a new password. */
interface Credential {
  id: number
  kind: 'session' | 'login' | 'jwt' | 'key'
  signIn: string
  account: number
  digest: string
  /** Null for a jwt, which lasts as long as another credential of its sign-in. */
  ends: number | null
  /** The end that was last sent in a token. */
  told?: number
}

interface Shown {
  kind: Credential['kind']
  secret: string
  /** The browser has sent it, not the page. */
  isCookie?: boolean
}

/** The credential that let a request in. */
interface Entry {
  credential: Credential
  secret: string
}

function readCookie(request: FastifyRequest, name: string) {
  for (const part of (request.headers.cookie ?? '').split(/;\s*/)) {
    if (!part.startsWith(`${name}=`)) continue
    const written = part.slice(name.length + 1)
    try {
      return decodeURIComponent(written)
    } catch {
      return written
    }
  }
  return undefined
}

/** Browsers also send the cookie with forms of neighbouring sites, but only our own pages may use it. */
const isOfNeighbour = ({ headers }: FastifyRequest) =>
  headers['sec-fetch-site'] === 'same-site' || headers['sec-fetch-site'] === 'cross-site'

const tokenOf = ({ account, ends }: Pick<Credential, 'account' | 'ends'>, secret: string) =>
  Buffer.from(`${account}/${ends}/${secret}`).toString('base64')

/** The secret part of a session token: Base64 of user/end/secret. */
const sessionSecret = (token: string) =>
  Buffer.from(token.replaceAll(' ', '+'), 'base64').toString().split('/')[2]

/** All credentials that a request carries, in order of precedence. */
function shownBy(request: FastifyRequest, options?: { tokenInAddress?: boolean }): Shown[] {
  const header = (name: string) => request.headers[name] as string | undefined
  const bearer = /^Bearer\s+(\S+)/i.exec(header('authorization') ?? '')?.[1]
  const cookie = (name: string) => (isOfNeighbour(request) ? undefined : readCookie(request, name))
  const { headertoken } = request.query as { headertoken?: unknown }
  const inAddress = options?.tokenInAddress && headertoken ? String(headertoken) : undefined
  const session = (token: string | undefined, isCookie = false) => ({
    kind: 'session' as const,
    secret: token ? sessionSecret(token) : undefined,
    isCookie,
  })
  const shown: (Omit<Shown, 'secret'> & { secret?: string })[] = [
    { kind: 'jwt', secret: bearer },
    session(header('headertoken')),
    session(cookie('headertoken'), true),
    session(inAddress),
    { kind: 'login', secret: header('logintoken') },
    { kind: 'login', secret: cookie('logintoken'), isCookie: true },
  ]
  return shown.filter((one): one is Shown => !!one.secret)
}

/** Knows who is signed in. Only digests are stored; a restart signs nobody out. */
export class Sessions {
  readonly #people: People
  readonly #settings: Settings
  readonly #credentials: Table<Credential>
  readonly #entries = new WeakMap<FastifyRequest, Entry>()
  readonly wrongTries = new WrongTries()

  constructor(store: Store, people: People, settings: Settings) {
    this.#people = people
    this.#settings = settings
    this.#credentials = store.table<Credential>('credentials', {
      digest: (credential) => credential.digest,
      signIn: (credential) => credential.signIn,
      account: (credential) => credential.account,
      ends: (credential) => credential.ends,
    })
  }

  authenticate: Authenticate = (request, reply, options): Person | null => {
    for (const shown of shownBy(request, options)) {
      const credential = this.#find(shown)
      const account = credential && this.#people.accounts.get(credential.account)
      if (!account || account.person?.enabled === false) continue
      if (shown.isCookie && this.#isTypedOnPhone(credential, request)) continue
      this.#entries.set(request, { credential, secret: shown.secret })
      if (credential.kind === 'login') this.#startSession(credential, request, reply)
      // A browser that was closed has lost the cookie, but the page still has the token. Without the cookie, no picture
      // or file opens.
      if (credential.kind === 'session' && request.headers.headertoken && !readCookie(request, 'headertoken'))
        this.#setCookie(tokenOf(credential, shown.secret), request, reply)
      return { id: account.id, role: account.role, ...(account.person ? {} : { initialize: true }) }
    }
    return null
  }

  /** A phone's lock screen covers only its page: with the cookie, anybody could read on at an address typed into the browser. */
  #isTypedOnPhone({ signIn }: Credential, { headers }: FastifyRequest) {
    const isPage = headers['sec-fetch-mode'] === 'navigate'
    return isPage && this.#credentials.where('signIn = ?', signIn).some(({ kind }) => kind === 'login')
  }

  /** The earlier sign-in of the same account, if the request carries one, as phones do when they are unlocked. */
  earlierSignIn(accountId: number, request: FastifyRequest) {
    const shown = shownBy(request).map((one) => this.#find(one))
    return shown.find((credential) => credential?.account === accountId)?.signIn
  }

  /** Creates the credentials of a new sign-in and returns the jwt. */
  begin(account: Account, rememberMe: boolean, request: FastifyRequest, reply: FastifyReply) {
    const origin = { signIn: randomUUID(), account: account.id }
    this.#startSession(origin, request, reply)
    if (rememberMe) {
      const ends = now() + this.#settings.loginDays * TIME_DAY
      void reply.header('logintoken', this.#add('login', origin, ends))
    }
    return this.#add('jwt', origin, null)
  }

  /** Extends the session. The new end is sent if it is at least a minute later, or if `tell` asks for it. */
  prolong(request: FastifyRequest, reply: FastifyReply, tell = false): void {
    const entry = this.#entries.get(request)
    if (!entry || entry.credential.kind === 'login') return
    if (entry.credential.kind === 'jwt') return this.#prolongByJwt(entry.credential, request, reply, tell)
    const { credential, secret } = entry
    credential.ends = this.#sessionEnd()
    if (tell || credential.ends - credential.told! >= TIME_MINUTE) {
      credential.told = credential.ends
      this.#tell(credential, secret, request, reply)
    }
    this.#credentials.update(credential)
  }

  /** Ends the credentials that a request carries, and the jwt of the same sign-in; never the user's other sessions. */
  end(request: FastifyRequest, reply: FastifyReply) {
    for (const shown of shownBy(request)) {
      const credential = this.#find(shown)
      if (!credential) continue
      this.#credentials.delete(credential.id)
      for (const other of this.#credentials.where('signIn = ?', credential.signIn)) {
        if (other.kind === 'jwt') this.#credentials.delete(other.id)
      }
    }
    this.#setCookie('', request, reply, '; Max-Age=0')
  }

  /** Ends an account's keys and all its sessions, except the one that sends this request. */
  endOthersOf(accountId: number, request: FastifyRequest) {
    const own = this.#entries.get(request)?.credential.signIn
    for (const { id, signIn } of this.#credentials.where('account = ?', accountId))
      if (signIn !== own) this.#credentials.delete(id)
  }

  /** Makes the key for a link with which a user can choose a password. */
  makeKey(account: number, ends: number) {
    return this.#add('key', { signIn: randomUUID(), account }, ends)
  }

  accountOfKey(key: string) {
    return this.#people.accounts.get(this.#find({ kind: 'key', secret: key })?.account)
  }

  spendKeysOf(accountId: number) {
    for (const { id, kind } of this.#credentials.where('account = ?', accountId))
      if (kind === 'key') this.#credentials.delete(id)
  }

  #find({ kind, secret }: Shown) {
    const credential = this.#credentials.where('digest = ?', tokenDigest(secret))[0]
    if (credential?.kind !== kind) return undefined
    const ends = kind === 'jwt' ? this.#lastEnd(credential.signIn) : credential.ends!
    return ends > now() ? credential : undefined
  }

  #lastEnd(signIn: string) {
    return Math.max(0, ...this.#credentials.where('signIn = ?', signIn).map(({ ends }) => ends ?? 0))
  }

  /** A jwt has no end to send, so this extends a session of its sign-in, or starts one if the request carries none. */
  #prolongByJwt(jwt: Credential, request: FastifyRequest, reply: FastifyReply, tell: boolean): void {
    for (const shown of shownBy(request)) {
      const credential = shown.kind === 'session' && this.#find(shown)
      if (!credential || credential.signIn !== jwt.signIn) continue
      this.#entries.set(request, { credential, secret: shown.secret })
      return this.prolong(request, reply, tell)
    }
    if (tell || this.#sessionEnd() - this.#lastEnd(jwt.signIn) >= TIME_MINUTE)
      this.#startSession(jwt, request, reply)
  }

  #sessionEnd = () => now() + this.#settings.sessionMinutes * TIME_MINUTE

  #startSession(
    origin: Pick<Credential, 'signIn' | 'account'>,
    request: FastifyRequest,
    reply: FastifyReply,
  ) {
    const ends = this.#sessionEnd()
    this.#tell({ account: origin.account, ends }, this.#add('session', origin, ends), request, reply)
  }

  #add(
    kind: Credential['kind'],
    { signIn, account }: Pick<Credential, 'signIn' | 'account'>,
    ends: number | null,
  ) {
    const secret = randomBytes(32).toString('base64url')
    const told = ends ?? undefined
    this.#credentials.insert({ kind, signIn, account, digest: tokenDigest(secret), ends, told })
    return secret
  }

  #tell(
    { account, ends }: Pick<Credential, 'account' | 'ends'>,
    secret: string,
    request: FastifyRequest,
    reply: FastifyReply,
  ) {
    const token = tokenOf({ account, ends }, secret)
    void reply.header('headertoken', token)
    this.#setCookie(token, request, reply)
  }

  /** Scripts can read the cookie: the app takes the session's end from it. */
  #setCookie(token: string, request: FastifyRequest, reply: FastifyReply, more = '') {
    // A form there could sign our user in as somebody else.
    if (isOfNeighbour(request)) return
    const isSafe = request.protocol === 'https' || this.#settings.publicAddress?.startsWith('https:')
    const secure = isSafe ? '; Secure' : ''
    void reply.header('Set-Cookie', `headertoken=${token}; Path=/; SameSite=Strict${secure}${more}`)
  }

  /** Deletes credentials that have ended. */
  tidy() {
    for (const { id, signIn } of this.#credentials.where('ends <= ?', now())) {
      this.#credentials.delete(id)
      const rest = this.#credentials.where('signIn = ?', signIn)
      if (rest.every(({ kind }) => kind === 'jwt')) for (const jwt of rest) this.#credentials.delete(jwt.id)
    }
  }
}
