import { ActionIcon, Anchor, Button, Text, Tooltip } from '@mantine/core'
import { IconPencil, IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import type { ContactRecord } from '../../../model/client/ClientRecord'
import { Contact } from '../../../model/user/Contact'
import { ask } from '../../../ui/dialog'
import classes from '../rows/rows.module.css'
import { ContactDialog } from './ContactDialog'
import { RemoveButton } from '../rows/RemoveButton'

/** The people around a client. Each is a record of their own, saved by itself. */
export const Contacts = observer(function Contacts({ client }: { client: Client }) {
  const [edited, setEdited] = useState<ContactRecord | 'new' | null>(null)
  if (client.isNew()) return <Text>{t('people.contact.save client first')}</Text>
  const contacts = client.get('contacts')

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
    <div className={classes.list}>
      {!contacts.length && <Text c="dimmed">{t('people.contact.none')}</Text>}
      {contacts.map((record) => {
        const name = new Contact(record).getFullName()
        const phones = Object.values(record.phonenumbers ?? {}).filter(Boolean)
        return (
          <div key={record.id} className={classes.row}>
            <Anchor
              component="button"
              type="button"
              className={classes.name}
              onClick={() => setEdited(record)}
            >
              {name}
            </Anchor>
            <Text className={classes.rest}>
              {[t(`contacts.${record.type}`), ...phones, record.email].filter(Boolean).join(' · ')}
            </Text>
            <Tooltip label={t('functions.edit')}>
              <ActionIcon aria-label={`${t('functions.edit')}: ${name}`} onClick={() => setEdited(record)}>
                <IconPencil size={18} />
              </ActionIcon>
            </Tooltip>
            <RemoveButton name={name} onClick={() => void remove(record)} />
          </div>
        )
      })}
      <Button
        variant="default"
        className={classes.add}
        leftSection={<IconPlus size={18} />}
        onClick={() => setEdited('new')}
      >
        {t('people.contact.add')}
      </Button>
      {edited && (
        <ContactDialog
          client={client}
          record={edited === 'new' ? undefined : edited}
          onSaved={put}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
