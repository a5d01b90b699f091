import { startTimer, stopTimer } from '../common/clock'
import type { Instant } from '../common/dates'
import { EventBus } from '../common/events'
import { getPropertyValue } from '../common/properties'
import {
  EPropertyMobileVisitPollCycleSec,
  EPropertyMobileWorkShiftPollCycleSec,
} from '../common/propertyNames'
import { hasLiveSession } from '../common/session'
import { checkRange, type CarerRange } from './carerRange'
import { VisitPing, WorkShiftPing, type Ping } from './Ping'

const firstDelay = 2000

interface Interval {
  /** The organisation's property for the seconds between two polls. */
  property: string
  /** The seconds if the property isn't set. */
  seconds: number
}

interface PingEvents<P> {
  'ping:fetch': []
  'ping:success': [nurseId: number, startTime: Instant, endTime: Instant, answer: P]
  'ping:fail': [reason: unknown]
}

/** Polls one range at regular intervals, one request at a time. */
export class Pinger<P extends Ping<unknown>> {
  readonly events = new EventBus<PingEvents<P>>()
  readonly #range: CarerRange
  readonly #makePing: (range: CarerRange) => P
  readonly #interval: Interval
  /** Aborts what `start` has begun. */
  #run: AbortController | null = null
  #timer: unknown = null

  constructor(range: CarerRange, makePing: (range: CarerRange) => P, interval: Interval) {
    checkRange(range)
    this.#range = range
    this.#makePing = makePing
    this.#interval = interval
  }

  start(delay = firstDelay) {
    this.stop()
    this.#run = new AbortController()
    this.#schedule(this.#makePing(this.#range), this.#run.signal, delay)
  }

  stop() {
    this.#run?.abort()
    this.#run = null
    stopTimer(this.#timer)
  }

  #schedule(ping: P, signal: AbortSignal, delay: number) {
    this.#timer = startTimer(() => void this.#poll(ping, signal), delay)
  }

  async #poll(ping: P, signal: AbortSignal) {
    // Without a session, the request would only be refused, which asks the carer to sign in again.
    if (hasLiveSession()) {
      this.events.fire('ping:fetch')
      const [answer] = await Promise.allSettled([ping.fetch({ signal })])
      if (signal.aborted) return
      const { nurseId, startTime, endTime } = this.#range
      if (answer.status === 'fulfilled') this.events.fire('ping:success', nurseId, startTime, endTime, ping)
      else this.events.fire('ping:fail', answer.reason)
    }
    if (!signal.aborted) this.#schedule(ping, signal, this.#delay())
  }

  #delay() {
    const seconds = Number(getPropertyValue(this.#interval.property))
    return (seconds > 0 && Number.isFinite(seconds) ? seconds : this.#interval.seconds) * 1000
  }
}

/** @public */
export const pingIntervalForVisitsSec = 30

export class VisitPinger extends Pinger<VisitPing> {
  constructor(range: CarerRange) {
    const interval = { property: EPropertyMobileVisitPollCycleSec, seconds: pingIntervalForVisitsSec }
    super(range, (options) => new VisitPing(options), interval)
  }
}

/** @public */
export const pingIntervalForWorkShiftsSec = 10 * 60

export class WorkshiftPinger extends Pinger<WorkShiftPing> {
  constructor(range: CarerRange) {
    const interval = { property: EPropertyMobileWorkShiftPollCycleSec, seconds: pingIntervalForWorkShiftsSec }
    super(range, (options) => new WorkShiftPing(options), interval)
  }
}
