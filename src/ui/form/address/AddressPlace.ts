import { makeObservable, observableRef, reaction, runInAction } from 'mobx'
import { startTimer, stopTimer } from '../../../common/clock'
import { getCode } from '../../../common/places'
import type { AddressRecord } from '../../../model/address/AddressRecord'
import type { Model } from '../../../model/Model'
import type { Form } from '../Form'

/** How long the user must stop typing before the address is looked up, in milliseconds. */
const pause = 700

const parts = ['addressRoad', 'address2', 'addressPostOffice', 'addressPostalCode', 'state'] as const
type Parts = Pick<AddressRecord, (typeof parts)[number]>

/**
 * Keeps the place on the map in step with an address that is being edited. A changed address is looked up again; if it
 * isn't found, it has no place. The user can always set the place by hand.
 */
export class AddressPlace {
  isSearching = false
  #timer: unknown = null
  #search: Promise<void> | null = null
  readonly #form: Form<Model<any>>

  constructor(
    form: Form<any>,
    /** Where the record holds the address; "" if the record is an address itself. */
    readonly path: string,
  ) {
    this.#form = form
    makeObservable(this, { isSearching: observableRef })
  }

  /** Follows the address until the returned function is called. */
  follow = () => {
    const stop = reaction(
      () => this.#typed(),
      () => this.#wait(),
      { equals: (one, other) => parts.every((part) => one[part] === other[part]) },
    )
    return () => {
      stop()
      stopTimer(this.#timer)
    }
  }

  /** The path of a part of the address. */
  at = (part: keyof AddressRecord) => (this.path ? `${this.path}.${part}` : part)

  get latitude() {
    return this.#form.get(this.at('latitude')) as number | undefined
  }

  get longitude() {
    return this.#form.get(this.at('longitude')) as number | undefined
  }

  set = (place: { latitude: number; longitude: number }) => {
    this.#form.set(this.at('latitude'), place.latitude)
    this.#form.set(this.at('longitude'), place.longitude)
  }

  /** Resolves when the place belongs to the address. Await it before saving. */
  async settle() {
    // Addresses from a file or an older system may have no place, and no typing here would start a search.
    const isLost = !this.#search && !(this.latitude && this.longitude)
    if (this.#timer || isLost) this.#start()
    await this.#search
  }

  #typed() {
    return Object.fromEntries(parts.map((part) => [part, this.#form.get(this.at(part))])) as Parts
  }

  #wait() {
    stopTimer(this.#timer)
    this.#timer = null
    // An address changed by a colleague brings its own place, and one that is typed back gets its old place.
    const isChanged = parts.some((part) => this.#form.isChanged(this.at(part)))
    if (isChanged) this.#timer = startTimer(() => this.#start(), pause)
    else if (this.#form.isChanged(this.at('latitude')) || this.#form.isChanged(this.at('longitude')))
      this.set(this.#before())
  }

  #before() {
    const { record } = this.#form
    return (this.path ? record.get(this.path) : record.attributes) as AddressRecord
  }

  #start() {
    stopTimer(this.#timer)
    this.#timer = null
    runInAction(() => (this.isSearching = true))
    const search = (this.#search = this.#find().finally(() => {
      if (this.#search !== search) return
      this.#search = null
      runInAction(() => (this.isSearching = false))
    }))
  }

  async #find() {
    const asked = this.#typed()
    const { addressRoad, address2, addressPostOffice, addressPostalCode, state } = asked
    // An old place with a new street would send somebody to the wrong door.
    const place = await getCode(addressRoad, address2, addressPostOffice, addressPostalCode, state).catch(
      () => null,
    )
    const typed = this.#typed()
    if (parts.some((part) => asked[part] !== typed[part])) return
    if (place || this.latitude || this.longitude) this.set(place ?? { latitude: 0, longitude: 0 })
  }
}
