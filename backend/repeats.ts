import type { FastifyRequest } from 'fastify'
import { now } from '../src/common/clock'
import { noState, TIME_DAY } from '../src/common/constants'
import { Refusal } from './refusal'
import type { Store, Table } from './store'

/** A request that has been handled and may arrive again, with its answer or refusal. */
interface Done {
  id: number
  mark: string
  at: number
  answer?: unknown
  refused?: ConstructorParameters<typeof Refusal>
}

/** Requests that come again because their answer was lost get the same answer, and aren't carried out twice. */
export class Repeats {
  readonly #done: Table<Done>

  constructor(store: Store) {
    this.#done = store.table<Done>('done_once', { mark: ({ mark }) => mark, at: ({ at }) => at })
  }

  /**
   * Handles a request unless it has been handled before. If the app only asks whether it has arrived, a request that arrives
   * later is refused as well: a corrected one may have taken its place.
   */
  once({ method, url, headers, person }: FastifyRequest, handle: () => unknown) {
    const { 'idempotency-key': key } = headers
    if (typeof key !== 'string') return handle()
    const [address] = url.split('?')
    const mark = `${person?.id} ${key}${method === 'POST' ? '' : address}`
    const [done] = this.#done.where('mark = ?', mark)
    if (done) return done.refused ? new Refusal(...done.refused) : done.answer
    // Nobody asks before signing in, and remembering strangers' questions would let them fill the disk.
    const isQuestion = person && headers['if-match'] === noState
    const answer = isQuestion ? new Refusal(412, 2000, 'It has not arrived before') : handle()
    const isRefused = answer instanceof Refusal
    this.#done.insert({
      mark,
      at: now(),
      ...(isRefused ? { refused: [answer.status, answer.code, answer.reason, answer.data] } : { answer }),
    })
    return answer
  }

  /** Forgets requests after a day. */
  tidy() {
    for (const { id } of this.#done.where('at < ?', now() - TIME_DAY)) this.#done.delete(id)
  }
}
