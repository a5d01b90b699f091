import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import type { ContactRecord } from '../../../model/client/ClientRecord'
import { Contact } from '../../../model/user/Contact'
import { ask } from '../../../ui/dialog'
import { EditableList } from '../rows/EditableList'
import { ContactDialog } from './ContactDialog'

/** A client's contacts. Each has its own record, which is saved separately. */
export const Contacts = observer(function Contacts({ client }: { client: Client }) {
  if (client.isNew()) return <Text>{t('people.contact.save client first')}</Text>

  const show = (list: ContactRecord[]) => client.set('contacts', list, { fromBackend: true })

  function put(contact: ContactRecord) {
    const isKnown = client.get('contacts').some(({ id }) => id === contact.id)
    show(
      isKnown
        ? client.get('contacts').map((one) => (one.id === contact.id ? contact : one))
        : [...client.get('contacts'), contact],
    )
  }

  async function remove(record: ContactRecord) {
    const contact = new Contact({ ...record, clientId: client.id! })
    await ask({
      title: t('people.contact.remove question', { name: contact.getFullName() }),
      action: t('functions.remove'),
      isDangerous: true,
      onAction: async () => {
        await contact.destroy({ wait: true })
        show(client.get('contacts').filter(({ id }) => id !== record.id))
      },
    })
  }

  return (
    <EditableList
      rows={client.get('contacts')}
      nameOf={(record) => new Contact(record).getFullName()}
      textOf={(record) =>
        [t(`contacts.${record.type}`), ...new Contact(record).getPhones(), record.email]
          .filter(Boolean)
          .join(' · ')
      }
      empty={t('people.contact.none')}
      add={t('people.contact.add')}
      editor={(record, onClose) => (
        <ContactDialog client={client} record={record} onSaved={put} onClose={onClose} />
      )}
      onRemove={(record) => void remove(record)}
    />
  )
})
