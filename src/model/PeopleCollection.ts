import { computed } from 'mobx'
import { getSharedNames } from '../common/names'
import { FetchingCollection } from './FetchingCollection'
import type { Model } from './Model'

export type Person = Model<any> & { getFullName(): string }

/** A shared list of people, sorted by name. */
export abstract class PeopleCollection<M extends Person> extends FetchingCollection<M> {
  readonly #sharedNames = computed(() => getSharedNames(this.map((person) => person.getFullName())))

  override comparator(person: M) {
    return person.getFullName()
  }

  /** What tells people of the same name apart. */
  protected abstract getDistinction(person: M): string | null

  /** The name to show where somebody is chosen, billed or paid. */
  getDistinctName(person: M) {
    const name = person.getFullName()
    const distinction = this.#sharedNames.get().has(name) && this.getDistinction(person)
    return distinction ? `${name} (${distinction})` : name
  }

  findDistinctName(id: number | null | undefined) {
    const person = this.get(id)
    return person && this.getDistinctName(person)
  }
}
