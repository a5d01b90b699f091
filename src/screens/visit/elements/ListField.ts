import { makeAutoObservable } from 'mobx'
import { TIME_DAY } from '../../../common/constants'
import { storage } from '../../../common/storage'
import { ListFlags } from '../../../model/service/ListFlags'
import type { ServiceElement } from '../../../model/service/ServiceElement'
import type { Visit } from '../../../model/visit/Visit'
import { setServiceValue } from '../serviceValues'
import { findDefault, type ListOption } from './listOptions'

/** A list on a visit, for as long as it is shown: what it fills in by itself, and what it remembers. */
export class ListField {
  readonly flags: ListFlags
  /** Whether the value was filled in by the field itself. Then there is no empty option to go back to. */
  isFilled = false
  readonly #element: ServiceElement
  readonly #visit: Visit
  /** Whether picks are kept for the next visits. They are if the field was empty at first. */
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

  /** Fills an empty field with the carer's last pick, or else with the element's default. */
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
