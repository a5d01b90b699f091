import { localizedName } from '../../common/localizedName'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { SettingsVisitType } from './SettingsRecord'

/** A visit type as the settings contain it. Users call it a product. With prices it is a `Product`. */
export class VisitType extends Model<SettingsVisitType> {
  protected override defaults(): Partial<SettingsVisitType> {
    return { vat: 0, price: 0 }
  }

  getLocalizedName() {
    return localizedName(this.attributes.nameFI, this.attributes.nameEN) ?? ''
  }
}

export class VisitTypeCollection extends Collection<VisitType> {
  protected make(values: Partial<SettingsVisitType>) {
    return new VisitType(values)
  }

  override comparator(visitType: VisitType) {
    return visitType.getLocalizedName()
  }
}
