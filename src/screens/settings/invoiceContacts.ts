import type { FormOfService } from '../../model/settings/FormOfService'
import type { InvoiceContactRecord } from '../../model/settings/SettingsRecord'
import { changeSettings } from '../../model/settings/storedSettings'

const namesOf = ({ identifier, nameEN, nameFI }: InvoiceContactRecord) => `${identifier}/${nameEN}/${nameFI}`

/** Changes one contact in the settings' list. A new one may already be there, if its first answer was lost. */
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

/** Keeps the name that a colleague may have given it meanwhile: old bills still show it. */
export const removeInvoiceContact = ({ id }: FormOfService) =>
  changeSettings((settings) => ({
    formsOfService: settings
      .get('formsOfService')
      .map((one) => (one.id === id ? { ...one, removed: true } : one)),
  }))
