import { makeObservable, observableRef, reaction, runInAction } from 'mobx'
import { startTimer, stopTimer } from '../../../common/clock'
import { getCode } from '../../../common/places'
import type { AddressRecord } from '../../../model/address/AddressRecord'
import type { Model } from '../../../model/Model'
import type { Form } from '../Form'

/** Typing on puts the question off. */
const pause = 700

const parts = ['addressRoad', 'address2', 'addressPostOffice', 'addressPostalCode', 'state'] as const
type Parts = Pick<AddressRecord, (typeof parts)[number]>

/**
 * Keeps the place on the map in step with an address that is being edited: another street is looked up anew, and one that
 * isn't found has no place. By hand it can be set all the same.
 */
export class AddressPlace {
  isSearching = false
  #timer: unknown = null
  #search: Promise<void> | null = null
  readonly #form: Form<Model<any>>

  constructor(
    form: Form<any>,
    /** Where the record holds the address; "" when the record itself is one. */
    readonly path: string,
  ) {
    this.#form = form
    makeObservable(this, { isSearching: observableRef })
  }

  /** Follows the address until the answer is called. */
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

  /** Where the record holds a part of the address. */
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

  /** Ends when the place belongs to the address: a save waits for it. */
  async settle() {
    // Nobody would look for people from a file or an older system, whose address was never typed here.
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
    // What a colleague has changed comes with its place, and what was typed back has the one from before.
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
    const search = (this.#search = this.#find().finally(() => {
      if (this.#search === search) this.#search = null
    }))
  }

  async #find() {
    const asked = this.#typed()
    const isAsked = () => parts.every((part) => asked[part] === this.#typed()[part])
    runInAction(() => (this.isSearching = true))
    const { addressRoad, address2, addressPostOffice, addressPostalCode, state } = asked
    // An old place under a new street would send somebody to the wrong door.
    const place = await getCode(addressRoad, address2, addressPostOffice, addressPostalCode, state).catch(
      () => null,
    )
    if (!isAsked()) return
    runInAction(() => (this.isSearching = false))
    if (place || this.latitude || this.longitude) this.set(place ?? { latitude: 0, longitude: 0 })
  }
}
