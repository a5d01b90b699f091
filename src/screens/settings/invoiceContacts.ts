import type { FormOfService } from '../../model/settings/FormOfService'
import type { InvoiceContactRecord } from '../../model/settings/SettingsRecord'
import { changeSettings } from '../../model/settings/storedSettings'

const namesOf = ({ identifier, nameEN, nameFI }: InvoiceContactRecord) => `${identifier}/${nameEN}/${nameFI}`

/** The settings hold them in one list, in which each counts by itself. A new one may be there already: its first answer was lost. */
export async function saveInvoiceContact(contact: FormOfService) {
  const own = contact.toJSON()
  const isOwn = contact.isNew()
    ? (one: InvoiceContactRecord) => !one.removed && namesOf(one) === namesOf(own)
    : ({ id }: InvoiceContactRecord) => id === own.id
  const { formsOfService } = await changeSettings((settings) => {
    const known = settings.get('formsOfService')
    return {
      formsOfService: known.some(isOwn)
        ? known.map((one) => (isOwn(one) ? { ...own, id: one.id } : one))
        : [...known, own],
    }
  })
  contact.set(formsOfService.find(isOwn)!)
}

/** A colleague may have given it another name meanwhile, by which old bills go on naming it. */
export const removeInvoiceContact = ({ id }: FormOfService) =>
  changeSettings((settings) => ({
    formsOfService: settings
      .get('formsOfService')
      .map((one) => (one.id === id ? { ...one, removed: true } : one)),
  }))
