import { localizedName } from '../../common/localizedName'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { InvoiceContactRecord } from './SettingsRecord'

/** The payer of a visit. Users call it an invoice contact. */
export class FormOfService extends Model<InvoiceContactRecord> {
  getLocalizedName() {
    return localizedName(this.attributes.nameFI, this.attributes.nameEN) ?? ''
  }
}

export class FormOfServiceCollection extends Collection<FormOfService> {
  protected make(values: Partial<InvoiceContactRecord>) {
    return new FormOfService(values)
  }

  override comparator(contact: FormOfService) {
    return contact.getLocalizedName()
  }
}
