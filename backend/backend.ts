import { createHash } from 'node:crypto'
import { Readable } from 'node:stream'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { now } from '../src/common/clock'
import { Absences } from './absences'
import { readBodies } from './bodies'
import { Clients } from './clients'
import { Diary } from './diary'
import { readUploads } from './multipart'
import { Notifications } from './notifications'
import { Organisation } from './organisation'
import { allowOrigins } from './origins'
import { Outbox } from './outbox'
import { People } from './people'
import { Pictures } from './pictures'
import { forbidden, illegal, OtherAnswer, Refusal } from './refusal'
import { all, anybody, type Who } from './roles'
import { Repeats } from './repeats'
import { Sessions, type Authenticate, type Person } from './session'
import type { Settings } from './settings'
import { isGenerator, ownTurn, partsOf } from './steps'
import { dataFileFault, type Store } from './store'
import { TeamMembers } from './teamMembers'
import { Visits } from './visits/Visits'
import { WorkTime } from './workTime'

export type { Person }

export interface Call<Body = any> {
  params: Record<string, string>
  query: Record<string, string | undefined>
  body: Body
  person: Person
  request: FastifyRequest
  reply: FastifyReply
  prepared?: unknown
}

declare module 'fastify' {
  interface FastifyRequest {
    person: Person | null
  }
}

/** People who aren't signed in send only short requests, such as sign-ins and feedback. */
const longestOfStrangers = 100_000
/** The app itself refuses larger files: an upload that the back end cuts off looks like a lost network. */
const largestFile = 20 * 1024 * 1024

/** The ETag that tells which version of a record a page has read. */
const markOf = (answer: string) => `"${createHash('sha1').update(answer).digest('base64url')}"`

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'OPTIONS'

interface RouteOptions {
  /** Also accepts `?headertoken=`: images and links on a page can't send headers. */
  tokenInAddress?: boolean
  /** The JSON is the content of a file. */
  isFile?: boolean
  /** Also open to an account without a user record, which may do nothing else. */
  newcomers?: boolean
  /** The answer is one record, though the address has no id. */
  isOneRecord?: boolean
  /** Where the record that this changes is read, if the address isn't the same. */
  readAt?: string
  /**
   * Recognises repeated requests of people who aren't signed in, too. Other answers to them aren't kept: they would fill
   * the disk, and a repeated sign-in would let anybody in.
   */
  strangersRepeat?: boolean
  /** Slow work that changes nothing, done before the transaction. The handler gets its result as `prepared`. */
  prepare?: (body: any, request: FastifyRequest) => Promise<unknown>
}

/**
 * The stand-in back end: one origin, a file for each resource. A resource is a function that adds its routes:
 *
 *     export const teams = ({ route, store }: Backend) => route('GET', 'teams', all, () => ...)
 */
export class Backend {
  readonly app: FastifyInstance
  readonly organisation: Organisation
  readonly people: People
  readonly teamMembers: TeamMembers
  readonly pictures: Pictures
  readonly outbox: Outbox
  readonly clients: Clients
  readonly absences: Absences
  readonly visits: Visits
  readonly workTime: WorkTime
  readonly notifications: Notifications
  readonly diary: Diary
  readonly sessions: Sessions
  authenticate: Authenticate
  readonly #chores: (() => void)[] = []
  /** The handlers that answer with one record, by address. */
  readonly #records = new Map<string, (call: Call) => unknown>()
  readonly #repeats: Repeats

  constructor(
    readonly store: Store,
    readonly settings: Settings,
  ) {
    this.app = Fastify({
      bodyLimit: largestFile,
      routerOptions: {
        maxParamLength: 20_000,
        ignoreTrailingSlash: true,
        // One value per name: the resources don't expect lists.
        querystringParser: (text) => Object.fromEntries(new URLSearchParams(text)),
      },
      forceCloseConnections: true,
      frameworkErrors: (error, _request, reply) => this.#refuse(error, reply),
    })
    this.#repeats = new Repeats(store)
    this.everyMinute(() => this.#repeats.tidy())
    this.organisation = new Organisation(store)
    this.teamMembers = new TeamMembers(store)
    this.people = new People(store, this.teamMembers)
    this.sessions = new Sessions(store, this.people, settings)
    this.authenticate = this.sessions.authenticate
    this.everyMinute(() => this.sessions.tidy())
    this.pictures = new Pictures(store)
    this.outbox = new Outbox(store)
    this.clients = new Clients(store, this.organisation, this.people, this.teamMembers)
    this.absences = new Absences(store, this.people, this.clients)
    this.visits = new Visits(this)
    this.workTime = new WorkTime(store, this.organisation)
    this.notifications = new Notifications(store)
    this.diary = new Diary(store)
    this.app.decorateRequest('person', null)
    allowOrigins(this.app, settings.appOrigins)
    readBodies(this.app)
    readUploads(this.app)
    this.app.setErrorHandler((error, _request, reply) => this.#refuse(error, reply))
    this.app.setNotFoundHandler((_request, reply) =>
      reply.status(404).send({ errors: { 2000: 'There is no such address' } }),
    )
  }

  /** The current time, which `DEMO_NOW` and tests can set. */
  now = () => now()

  /** Runs a chore once a minute: for late visits, due reminders, finished jobs. */
  everyMinute = (chore: () => void) => void this.#chores.push(chore)

  /** Runs all chores. If one fails, the others still run. */
  minute() {
    for (const chore of this.#chores) {
      try {
        this.store.transaction(chore)
      } catch (error) {
        console.error(error)
      }
    }
  }

  /**
   * Adds a route. The handler's answer is sent as JSON, undefined as {}. The handler throws a Refusal to refuse the
   * request and undo its own changes, or returns one to keep them. The whole handler is one transaction and must not wait
   * for anything. A slow handler that only reads may be a generator: other requests get their turn at each `yield`. If a
   * field of its answer is a generator too, it yields a long list in parts, which are sent as they are made.
   */
  route = <Body = any>(
    method: Method,
    path: string,
    who: Who,
    handle: (call: Call<Body>) => unknown,
    options?: RouteOptions,
  ) => {
    const isOneRecord = method === 'GET' && (options?.isOneRecord || path.endsWith('/:id'))
    if (isOneRecord) this.#records.set(path, handle)
    this.app.route({
      method,
      url: `/${path}`,
      ...(who === anybody && { bodyLimit: longestOfStrangers }),
      ...(options?.isFile && { bodyLimit: largestFile }),
      // Before the body is read.
      onRequest: async (request, reply) => {
        request.person = this.admit(request, reply, who, options)
        if (Object.values(request.params as object).includes(''))
          throw illegal('Part of the address is empty')
      },
      handler: async (request, reply) => {
        const { person } = request
        const prepared = await options?.prepare?.(request.body ?? {}, request)
        await ownTurn()
        const call: Call<Body> = {
          params: request.params as Record<string, string>,
          query: request.query as Record<string, string | undefined>,
          body: (request.body ?? {}) as Body,
          person: person as Person,
          request,
          reply,
          prepared,
        }
        const answered = this.store.transaction(() => {
          if (method === 'GET') return handle(call)
          const change = () => {
            if (method !== 'POST') this.#refuseOlder(call, options?.readAt ?? path)
            return handle(call)
          }
          return person || options?.strangersRepeat ? this.#repeats.once(request, change) : change()
        })
        const answer = isGenerator(answered) ? await this.#runInSteps(answered, reply) : answered
        if (person && method !== 'GET') this.sessions.prolong(request, reply)
        return this.#send(answer, reply, isOneRecord)
      },
    })
  }

  #send(answer: unknown, reply: FastifyReply, isOneRecord: boolean) {
    if (answer instanceof Refusal) return reply.status(answer.status).send(answer.body)
    if (reply.sent) return reply
    if (typeof answer === 'string' || Buffer.isBuffer(answer)) return reply.send(answer)
    reply.type('application/json; charset=utf-8')
    const record = answer ?? {}
    if (Object.values(record).some(isGenerator)) return reply.send(Readable.from(partsOf(record)))
    const text = JSON.stringify(record)
    if (isOneRecord) reply.header('ETag', markOf(text))
    return reply.send(text)
  }

  /** If the sender names the version of the record that they read, refuses the change when a colleague has saved a newer one. */
  #refuseOlder(call: Call, readAt: string) {
    // A proxy that compresses answers turns their ETags into weak ones.
    const seen = call.request.headers['if-match']?.replace(/^W\//, '')
    const read = this.#records.get(readAt)
    if (seen && read && seen !== markOf(JSON.stringify(read(call))))
      throw new Refusal(412, 2000, 'A colleague has changed it meanwhile')
  }

  async #runInSteps(steps: Generator, reply: FastifyReply) {
    for (;;) {
      const { done, value } = this.store.transaction(() => steps.next())
      if (done) return value as unknown
      await ownTurn()
      // Nobody is waiting any more.
      if (reply.raw.destroyed) return {}
    }
  }

  /** The person behind a request, if their role may do this; otherwise refuses with 401 or 403. */
  admit(request: FastifyRequest, reply: FastifyReply, who: Who, options?: RouteOptions): Person | null {
    if (who === anybody) return null
    const person = this.authenticate(request, reply, options)
    if (!person) throw new Refusal(401, 2000, 'Not signed in')
    const mayEnter = options?.newcomers || !person.initialize
    if (!mayEnter || (who !== all && !who.includes(person.role))) throw forbidden()
    return person
  }

  #refuse(error: unknown, reply: FastifyReply) {
    if (error instanceof Refusal || error instanceof OtherAnswer)
      return reply.status(error.status).send(error.body)
    const status = (error as { statusCode?: number }).statusCode ?? 500
    const isUpload = reply.request.headers['content-type']?.startsWith('multipart/')
    if (status === 413 && isUpload)
      return reply.status(400).send({ errors: { 3008: (error as Error).message } })
    if (status < 500) return reply.status(400).send({ errors: { 2004: (error as Error).message } })
    console.error(error)
    // The request itself is fine: it will succeed once there is room again.
    if (dataFileFault(error) === 'full') return reply.status(507).send()
    return reply.status(500).send({ errors: { 2000: 'The back end met an unexpected fault' } })
  }
}
