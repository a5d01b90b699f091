import { makeAutoObservable } from 'mobx'
import { TIME_DAY } from '../../../common/constants'
import { storage } from '../../../common/storage'
import type { ServiceElement } from '../../../model/service/ServiceElement'
import type { Visit } from '../../../model/visit/Visit'
import { setServiceValue } from '../serviceValues'
import { findDefault, ListFlags, type ListOption } from './listOptions'

/** A list on a visit from when it is shown until it goes: what it fills in by itself, and what it remembers. */
export class ListField {
  readonly flags: ListFlags
  /** What shows has been filled in, so there is no empty option to go back to. */
  isFilled = false
  readonly #element: ServiceElement
  readonly #visit: Visit
  /** Picks in a field that was empty are kept for the next visits. */
  #remembers = false

  constructor(element: ServiceElement, visit: Visit) {
    this.#element = element
    this.#visit = visit
    this.flags = new ListFlags(element.attributes)
    makeAutoObservable(this, { flags: false })
  }

  get value(): string {
    return this.#visit.getServiceValuesForElementId(this.#element.id!)[0]?.getText() ?? ''
  }

  /** An empty field takes the carer's last pick, else what its element begins with. */
  fill(options: ListOption[]) {
    if (this.value || !options.length || !this.#element.get('defaultValue')) return
    this.#remembers ||= this.flags.has('rememberMe')
    const last = this.#remembers ? storage.read<string>(this.#rememberedId)?.value : undefined
    const first = last || findDefault(options, this.flags, this.#visit.getVisitTypeId())
    if (first === undefined) return
    setServiceValue(this.#visit, this.#element.id!, first)
    this.isFilled = true
  }

  pick(key: string, options: ListOption[]) {
    setServiceValue(this.#visit, this.#element.id!, key)
    this.isFilled = false
    this.fill(options)
    if (!this.#remembers) return
    storage.write({ id: this.#rememberedId, value: key, resetOnRefresh: true, maxAge: 7 * TIME_DAY })
  }

  get #rememberedId() {
    return `vlServiceElemValues_${this.#element.id}`
  }
}
