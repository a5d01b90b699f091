import { Alert, Button, Group } from '@mantine/core'
import { IconInfoCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyKnowsContract } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { contactTypes, type ContactRecord } from '../../../model/client/ClientRecord'
import { Contact } from '../../../model/user/Contact'
import type { User } from '../../../model/user/User'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import { addressFields } from '../../../ui/form/address'
import { Fields, type Field } from '../../../ui/form/editor'
import { useAction } from '../../../ui/useAction'
import { useShared } from '../../../ui/useShared'
import { invitationHint } from '../invitationHint'
import { phoneFields } from '../phoneFields'
import { contactForm } from './contactForm'

interface ContactDialogProps {
  client: Client
  /** Left out for a new contact. */
  record?: ContactRecord
  onSaved: (contact: ContactRecord) => void
  onClose: () => void
}

export const ContactDialog = observer(function ContactDialog({
  client,
  record,
  onSaved,
  onClose,
}: ContactDialogProps) {
  const [form] = useState(() => contactForm(client, record))
  const { data: [users] = [] } = useShared('userCollection')
  // Another back end might empty the contact's record, or remove the contact from their earlier client.
  const mayLink = !record && isPropertyEnabled(EPropertyKnowsContract)
  const known = mayLink ? findKnownContact(users ?? [], form.draft, client) : undefined

  const link = useAction(async () => {
    const contact = new Contact({ id: known!.id })
    // This only adds the client: everything else stays as it is.
    onSaved(await contact.linkTo(client.id!))
    onClose()
  })

  const fields: Field<ContactRecord>[] = [
    { kind: 'text', path: 'lastname', label: t('form.lastname') },
    { kind: 'text', path: 'firstnames', label: t('form.firstnames') },
    {
      kind: 'choice',
      path: 'type',
      label: t('people.contact.type'),
      options: contactTypes.map((id) => ({ id, name: t(`contacts.${id}`) })),
    },
    ...phoneFields(),
    { kind: 'text', path: 'email', label: t('form.email') },
    ...addressFields<ContactRecord>(''),
    { kind: 'tick', path: 'enabled', label: t('people.contact.may sign in'), isWide: true },
  ]
  const signIn: Field<ContactRecord>[] = [
    { kind: 'text', path: 'username', label: t('people.contact.username') },
    {
      kind: 'secret',
      path: 'password',
      label: t('general.new password'),
      hint: invitationHint(form),
    },
  ]
  return (
    <Dialog
      title={record ? t('people.contact.edit') : t('people.contact.add')}
      form={form}
      action={t('functions.save')}
      size={640}
      onAction={async () => {
        const isSaved = await form.save()
        if (isSaved) onSaved(form.record.toJSON())
        return isSaved
      }}
      isBusy={link.isRunning}
      onClose={onClose}
    >
      <Fields form={form} fields={form.get('enabled') ? [...fields, ...signIn] : fields} />
      {known && (
        <Alert color="blue" icon={<IconInfoCircle />} role="status">
          <Group gap="sm">
            {t('people.contact.known already', { name: known.getFullName() })}
            <Button
              size="compact-sm"
              variant="default"
              loading={link.isRunning}
              onClick={() => void link.run()}
            >
              {t('people.contact.link')}
            </Button>
          </Group>
          <AlertArea>{link.failure}</AlertArea>
        </Alert>
      )}
    </Dialog>
  )
})

const same = (one: string | null | undefined, other: string | null | undefined) =>
  !!one?.trim() && one.trim().toLowerCase() === other?.trim().toLowerCase()

/** Finds a contact of another client who matches what has been typed so far. */
function findKnownContact(users: Iterable<User>, typed: Contact, client: Client) {
  const held = new Set(client.get('contacts').map(({ id }) => id))
  const phone = ({ attributes }: User | Contact) => attributes.phonenumbers?.phoneMobile
  return [...users].find(
    (user) =>
      user.get('role') === 'contact' &&
      !held.has(user.id) &&
      (same(user.get('email'), typed.get('email')) ||
        same(phone(user), phone(typed)) ||
        (same(user.get('lastname'), typed.get('lastname')) &&
          same(user.get('firstnames'), typed.get('firstnames')))),
  )
}
