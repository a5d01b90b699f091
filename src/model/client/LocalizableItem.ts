import { localizedName } from '../../common/localizedName'
import { Collection } from '../Collection'
import type { NamedEntryRecord } from './ClientRecord'
import { Model } from '../Model'

/** An item with a Finnish and an English name, such as an allergy or an aid of a client. */
export class LocalizableItem<A extends NamedEntryRecord = NamedEntryRecord> extends Model<A> {
  protected override defaults(): Partial<A> {
    return { id: null, nameFI: null, nameEN: null, customEntry: true } as unknown as Partial<A>
  }

  getLocalizedName() {
    return localizedName(this.attributes.nameFI, this.attributes.nameEN)
  }
}

const listOf = (Item: typeof LocalizableItem<NamedEntryRecord>) =>
  class extends Collection<LocalizableItem> {
    protected make(values: Partial<NamedEntryRecord>) {
      return new Item(values)
    }
  }

/** @public */
export class Injury extends LocalizableItem {}
/** @public */
export class Allergy extends LocalizableItem {}
/** @public */
export class Sensitivity extends LocalizableItem {}
/** @public */
export class HelpTool extends LocalizableItem {}
/** @public */
export class Equipment extends LocalizableItem {}

export class InjuryCollection extends listOf(Injury) {}
export class AllergyCollection extends listOf(Allergy) {}
export class SensitivityCollection extends listOf(Sensitivity) {}
export class HelpToolCollection extends listOf(HelpTool) {}
export class EquipmentCollection extends listOf(Equipment) {}
