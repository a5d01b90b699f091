import { localizedName } from '../../common/localizedName'
import { listOf } from '../listOf'
import { Model } from '../Model'
import { EServiceElementUiTypeStatus } from './constants'
import type { ServiceElement } from './ServiceElement'
import { ServiceElementCollection } from './ServiceElementCollection'
import type { ServiceRecord } from './ServiceRecord'

/** A service of the catalogue, with the inputs that a carer fills in on a visit. */
export class Service extends Model<ServiceRecord> {
  protected override defaults(): ServiceRecord {
    return { id: null, category: 'GENERAL', nameEN: '', nameFI: '', hasImage: false }
  }

  protected override urlRoot() {
    return 'services'
  }

  getLocalizedName() {
    return localizedName(this.attributes.nameFI, this.attributes.nameEN)
  }

  get elements(): ServiceElementCollection {
    return listOf(ServiceElementCollection, this.get('serviceElements'))
  }

  getStatusElements(): ServiceElement[] {
    return this.elements.filter((element) => element.get('uiType') === EServiceElementUiTypeStatus)
  }

  isHasImage() {
    return this.get('hasImage')
  }
}
