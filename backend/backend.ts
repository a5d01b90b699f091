import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { now } from '../src/common/clock'
import { forbidden, OtherAnswer, Refusal } from './refusal'
import { all, anybody, type Role, type Who } from './roles'
import type { Settings } from './settings'
import type { Store } from './store'

/** Who sends a request, as the session says. */
export interface Person {
  id: number
  role: Role
  /** An account without a user record can only complete itself. */
  initialize?: boolean
}

export interface Call<Body = any> {
  params: Record<string, string>
  query: Record<string, string | undefined>
  body: Body
  person: Person
  request: FastifyRequest
  reply: FastifyReply
}

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'OPTIONS'

/** Finds the person of a request by its credentials; null without valid ones. */
export type Authenticate = (request: FastifyRequest, reply: FastifyReply) => Person | null

/**
 * The stand-in back end: one origin, a file for each resource. A resource is a function that adds its routes:
 *
 *     export const teams = ({ route, store }: Backend) => route('GET', 'teams', all, () => ...)
 */
export class Backend {
  readonly app: FastifyInstance
  authenticate: Authenticate = () => null

  constructor(
    readonly store: Store,
    readonly settings: Settings,
  ) {
    this.app = Fastify({
      bodyLimit: 20 * 1024 * 1024,
      routerOptions: { maxParamLength: 20_000, ignoreTrailingSlash: true },
      forceCloseConnections: true,
    })
    this.app.setErrorHandler((error, _request, reply) => this.#refuse(error, reply))
    this.app.setNotFoundHandler((_request, reply) =>
      reply.status(404).send({ errors: { 2000: 'There is no such address' } }),
    )
  }

  /** Time, as the organisation's clock shows it. */
  now = () => now()

  /**
   * Adds a route. What the handler answers goes out as JSON, undefined as {}; it throws a Refusal to turn the request
   * down. The whole handler is one transaction and must not wait for anything.
   */
  route = <Body = any>(method: Method, path: string, who: Who, handle: (call: Call<Body>) => unknown) => {
    this.app.route({
      method,
      url: `/${path}`,
      handler: (request, reply) => {
        const person = this.admit(request, reply, who)
        const answer = this.store.transaction(() =>
          handle({
            params: request.params as Record<string, string>,
            query: request.query as Record<string, string | undefined>,
            body: request.body as Body,
            person: person as Person,
            request,
            reply,
          }),
        )
        if (reply.sent) return reply
        void reply.header('Cache-Control', reply.getHeader('Cache-Control') ?? 'no-store')
        if (typeof answer === 'string' || Buffer.isBuffer(answer)) return reply.send(answer)
        return reply
          .type('application/json; charset=utf-8')
          .send(JSON.stringify(answer === undefined ? {} : answer))
      },
    })
  }

  /** The person behind a request, when the role may do this; 401 and 403 otherwise. */
  admit(request: FastifyRequest, reply: FastifyReply, who: Who): Person | null {
    if (who === anybody) return null
    const person = this.authenticate(request, reply)
    if (!person) throw new Refusal(401, 2000, 'Not signed in')
    if (person.initialize || (who !== all && !who.includes(person.role))) throw forbidden()
    return person
  }

  #refuse(error: unknown, reply: FastifyReply) {
    if (error instanceof Refusal || error instanceof OtherAnswer) return reply.status(error.status).send(error.body)
    const status = (error as { statusCode?: number }).statusCode ?? 500
    if (status < 500) return reply.status(status).send({ errors: { 2004: (error as Error).message } })
    console.error(error)
    return reply.status(500).send({ errors: { 2000: 'The back end met an unexpected fault' } })
  }
}
