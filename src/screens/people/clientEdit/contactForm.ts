import type { Client } from '../../../model/client/Client'
import type { ContactRecord } from '../../../model/client/ClientRecord'
import { Contact } from '../../../model/user/Contact'
import { Form } from '../../../ui/form'

/** The form of a client's contact, or of a new one if there is no record. */
export function contactForm(client: Client, record?: ContactRecord) {
  const contact = new Contact({ ...record, clientId: client.id! })
  return new Form(contact, {
    // A contact can only be read with its client.
    read: async () => {
      const now = await client.clone().fetch()
      return now.get('contacts').find(({ id }) => id === contact.id)
    },
    refusedFields: { 3001: 'email', 2017: 'password', 2018: 'password', 2027: 'password' },
  })
}
