import { _isComputingDerivation, createAtom, type IAtom } from 'mobx'

type Values = Record<PropertyKey, unknown>

const NAMES = Symbol('names')

class Watch implements ProxyHandler<Values> {
  #atoms: Map<PropertyKey, IAtom> | null = null

  get(values: Values, name: PropertyKey) {
    this.#seen(name)
    return values[name]
  }

  has(values: Values, name: PropertyKey) {
    this.#seen(name)
    return name in values
  }

  ownKeys(values: Values) {
    this.#seen(NAMES)
    return Reflect.ownKeys(values)
  }

  set(values: Values, name: PropertyKey, value: unknown) {
    const isNew = !Object.hasOwn(values, name)
    if (!isNew && values[name] === value) return true
    values[name] = value
    this.#changed(name)
    if (isNew) this.#changed(NAMES)
    return true
  }

  deleteProperty(values: Values, name: PropertyKey) {
    if (!Object.hasOwn(values, name)) return true
    delete values[name]
    this.#changed(name)
    this.#changed(NAMES)
    return true
  }

  #seen(name: PropertyKey) {
    if (!_isComputingDerivation()) return
    this.#atoms ??= new Map()
    let atom = this.#atoms.get(name)
    if (!atom) this.#atoms.set(name, (atom = createAtom(String(name))))
    atom.reportObserved()
  }

  #changed(name: PropertyKey) {
    this.#atoms?.get(name)?.reportChanged()
  }
}

/**
 * Makes an object observable field by field, each field from the first time that a screen reads it. A list of thousands of
 * records therefore costs nothing until part of it is shown.
 */
export const watched = <A extends object>(values: A): A => new Proxy(values as Values, new Watch()) as A
