import { ApiUrls } from '../../common/ApiUrls'
import { CatalogueCollection } from '../CatalogueCollection'
import { Model, type ChangeOptions } from '../Model'
import type { NamedAddressRecord } from './AddressRecord'

export const EAddressCustomLocationModeCarer = 'carer'
/** @public */
export const EAddressCustomLocationModeVisit = 'visit'

type Mode = typeof EAddressCustomLocationModeCarer | typeof EAddressCustomLocationModeVisit

export class NamedAddress extends Model<NamedAddressRecord> {}

/** Places that the organisation has named: where carers begin their day, or where visits take place. */
export class CustomAddressCollection extends CatalogueCollection<NamedAddress> {
  declare options: ChangeOptions & { mode: Mode }

  constructor({ mode = EAddressCustomLocationModeVisit }: { mode?: Mode } = {}) {
    super([], { mode })
  }

  protected make(values: Partial<NamedAddressRecord>) {
    return new NamedAddress(values)
  }

  override url() {
    return this.options.mode === EAddressCustomLocationModeCarer
      ? ApiUrls.API_V1_CUSTOM_CARER_DAY_START_LOCATIONS
      : ApiUrls.API_V1_CUSTOM_VISIT_LOCATIONS
  }
}
