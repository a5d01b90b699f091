import { now } from '../common/clock'
import { TIME_MINUTE } from '../common/constants'
import { trackErrorMsg } from '../common/errorReports'
import { pageEvents } from '../common/events'
import { vl } from '../common/vl'
import { positionSource, type DevicePosition } from '../platform/position'

declare module '../common/events' {
  interface PageEvents {
    'login:offlineLogin': []
    'geo:locationChanged': [position: DevicePosition]
  }
}

/** @public */
export const cachedLocMaxAge = 15 * TIME_MINUTE

const accurate = { enableHighAccuracy: true, maximumAge: 5000, timeout: 180_000 }
const plain = { maximumAge: 5000, timeout: 90_000 }

const logFailure = ({ message }: GeolocationPositionError) => console.info('No position:', message)

/** Follows the device's position while a carer works, and remembers the last one. */
class LocationFetcher {
  #watch: number | null = null

  constructor() {
    this.#start()
    pageEvents.on('login', () => {
      this.#start()
      this.getCurrentAccuratePosition()
    })
    pageEvents.on('login:offlineLogin', () => {
      this.getCurrentPosition()
      this.getCurrentAccuratePosition()
    })
    // Not on "logout": that is only a request, which the carer may still cancel.
    pageEvents.on('logout:complete', () => this.#stop())
  }

  /** @public */
  hasGeolocAbility() {
    return positionSource() !== null
  }

  /** The last position. Null if it is too old to say where the carer is. */
  getLastKnownLocation(): DevicePosition | null {
    const last = JSON.parse(localStorage.getItem('lastLocation') ?? 'null') as DevicePosition | null
    return last && last.timestamp > now() - cachedLocMaxAge ? last : null
  }

  /** Requests a position from the phone, which arrives as "geo:locationChanged". */
  getCurrentPosition() {
    if (vl.phoneApp) positionSource()?.getCurrentPosition(remember, logFailure, plain)
  }

  /** The same, as accurately as the device can, or else an ordinary one. */
  getCurrentAccuratePosition() {
    const settleForLess = (failure: GeolocationPositionError) => {
      logFailure(failure)
      this.getCurrentPosition()
    }
    positionSource()?.getCurrentPosition(remember, settleForLess, accurate)
  }

  #start() {
    this.#stop()
    this.getCurrentPosition()
    this.#watch = positionSource()?.watchPosition(remember, logFailure, accurate) ?? null
  }

  #stop() {
    if (this.#watch !== null) positionSource()?.clearWatch(this.#watch)
    this.#watch = null
  }
}

function remember({ coords, timestamp }: DevicePosition) {
  // JSON would keep nothing of the browser's own object.
  const { latitude, longitude, altitude, accuracy, altitudeAccuracy, heading, speed } = coords
  const position: DevicePosition = {
    coords: { latitude, longitude, altitude, accuracy, altitudeAccuracy, heading, speed },
    timestamp,
  }
  pageEvents.fire('geo:locationChanged', position)
  try {
    localStorage.setItem('lastLocation', JSON.stringify(position))
  } catch (error) {
    trackErrorMsg(`Position not stored: ${String(error)}`)
  }
}

export const locationFetcher = new LocationFetcher()
