import { Collection } from '../Collection'
import { LocalizableItem } from './LocalizableItem'
import type { NamedEntryRecord } from './ClientRecord'

export class Injury extends LocalizableItem {}
export class Allergy extends LocalizableItem {}
export class Sensitivity extends LocalizableItem {}
export class HelpTool extends LocalizableItem {}
export class Equipment extends LocalizableItem {}

export class InjuryCollection extends Collection<Injury> {
  protected make(values: Partial<NamedEntryRecord>) {
    return new Injury(values)
  }
}

export class AllergyCollection extends Collection<Allergy> {
  protected make(values: Partial<NamedEntryRecord>) {
    return new Allergy(values)
  }
}

export class SensitivityCollection extends Collection<Sensitivity> {
  protected make(values: Partial<NamedEntryRecord>) {
    return new Sensitivity(values)
  }
}

export class HelpToolCollection extends Collection<HelpTool> {
  protected make(values: Partial<NamedEntryRecord>) {
    return new HelpTool(values)
  }
}

export class EquipmentCollection extends Collection<Equipment> {
  protected make(values: Partial<NamedEntryRecord>) {
    return new Equipment(values)
  }
}
