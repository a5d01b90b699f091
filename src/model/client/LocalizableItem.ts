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

const listClassOf = (Item: typeof LocalizableItem<NamedEntryRecord>) =>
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

export class InjuryCollection extends listClassOf(Injury) {}
export class AllergyCollection extends listClassOf(Allergy) {}
export class SensitivityCollection extends listClassOf(Sensitivity) {}
export class HelpToolCollection extends listClassOf(HelpTool) {}
export class EquipmentCollection extends listClassOf(Equipment) {}
