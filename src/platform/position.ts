/** Where the device is, told once or at each move. */
type PositionSource = Pick<Geolocation, 'getCurrentPosition' | 'watchPosition' | 'clearWatch'>
export type DevicePosition = Omit<GeolocationPosition, 'toJSON' | 'coords'> & {
  coords: Omit<GeolocationCoordinates, 'toJSON'>
}

let simulated: PositionSource | null = null

/** The device's own positions, null where it has none. */
export const positionSource = (): PositionSource | null =>
  simulated ?? (globalThis.navigator as Partial<Navigator> | undefined)?.geolocation ?? null

/** Puts simulated positions in the place of the device's own. */
export function setPositionSource(next: PositionSource | null) {
  simulated = next
}

/** A device that is where it is told to be; before that it knows no position. */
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
