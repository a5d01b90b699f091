/** Reports where the device is, once or at each move. */
type PositionSource = Pick<Geolocation, 'getCurrentPosition' | 'watchPosition' | 'clearWatch'>
export type DevicePosition = Omit<GeolocationPosition, 'toJSON' | 'coords'> & {
  coords: Omit<GeolocationCoordinates, 'toJSON'>
}

let simulated: PositionSource | null = null

/** The source of the device's positions; null if it has none. */
export const positionSource = (): PositionSource | null =>
  simulated ?? (globalThis.navigator as Partial<Navigator> | undefined)?.geolocation ?? null

/** Replaces the device's own positions with simulated ones. */
export function setPositionSource(next: PositionSource | null) {
  simulated = next
}

/** Simulates a device that is wherever `moveTo` has put it. Before that it has no position. */
export class SimulatedPositions implements PositionSource {
  #last: GeolocationPosition | null = null
  #watches = new Map<number, PositionCallback>()
  #count = 0

  get isWatched() {
    return this.#watches.size > 0
  }

  moveTo(latitude: number, longitude: number, timestamp: number, accuracy = 10) {
    const coords = { latitude, longitude, accuracy }
    const rest = { altitude: null, altitudeAccuracy: null, heading: null, speed: null }
    const position = { coords: { ...coords, ...rest }, timestamp } as GeolocationPosition
    this.#last = position
    for (const found of this.#watches.values()) found(position)
  }

  getCurrentPosition(found: PositionCallback, failed?: PositionErrorCallback | null) {
    if (this.#last) found(this.#last)
    else failed?.({ code: 2, message: 'No position yet' } as GeolocationPositionError)
  }

  watchPosition(found: PositionCallback) {
    this.#watches.set(++this.#count, found)
    return this.#count
  }

  clearWatch(watch: number) {
    this.#watches.delete(watch)
  }
}
