import { makeAutoObservable } from 'mobx'
import { startTimer, stopTimer } from '../../common/clock'
import { TIME_SECOND } from '../../common/constants'
import { isInsideAllowedArea } from '../../common/distances'
import { positionSource, type DevicePosition } from '../../platform/position'

/** The recorded position of the carer; empty without a fix. */
export type Place = Partial<Pick<DevicePosition['coords'], 'latitude' | 'longitude' | 'accuracy'>>

const longestSearch = 10
/** Metres; a fix as good as this ends the search. */
const goodAccuracy = 25

/** Looks for the device's position until a good one is found or the carer has waited long enough. */
export class LocationCheck {
  best: Place = {}
  /** How long the carer still has to wait; 0 when the search is over. */
  secondsLeft = longestSearch
  readonly planned: { lat: number; lng: number }
  readonly #source = positionSource()
  #watch: number | null = null
  #timer: unknown = null

  constructor(planned: { lat: number; lng: number }) {
    this.planned = planned
    makeAutoObservable(this, { planned: false })
  }

  get isSearching() {
    return this.secondsLeft > 0
  }

  /** A fix of unknown accuracy doesn't count. */
  get hasFix() {
    return Boolean(this.best.accuracy)
  }

  get isInside() {
    const { latitude, longitude, accuracy } = this.best
    return (
      this.hasFix && isInsideAllowedArea(this.planned.lat, this.planned.lng, latitude!, longitude!, accuracy)
    )
  }

  /** Starts the search. The returned function ends it. */
  start() {
    if (this.#source) {
      this.#watch = this.#source.watchPosition(
        ({ coords }) => this.take(coords),
        // Only time ends the search: a later try may still find the position.
        () => undefined,
        { enableHighAccuracy: true, maximumAge: 0, timeout: 30_000 },
      )
      this.#countDown()
    } else {
      this.secondsLeft = 0
    }
    return () => this.stop()
  }

  stop() {
    stopTimer(this.#timer)
    if (this.#watch !== null) this.#source?.clearWatch(this.#watch)
    this.#watch = null
  }

  #countDown() {
    this.#timer = startTimer(() => this.waited(), TIME_SECOND)
  }

  private waited() {
    this.secondsLeft--
    if (this.isSearching) this.#countDown()
  }

  /** Takes a fix only if it is better than the best one so far. Fixes keep coming after the wait. */
  private take({ latitude, longitude, accuracy }: DevicePosition['coords']) {
    const isBetter = accuracy > 0 && accuracy < this.best.accuracy!
    if (this.hasFix && !isBetter) return
    this.best = { latitude, longitude, accuracy }
    if (!this.hasFix || accuracy > goodAccuracy) return
    this.secondsLeft = 0
    this.stop()
  }
}
