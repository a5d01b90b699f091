import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { ContactRecord } from '../../model/client/ClientRecord'
import { Contact } from '../../model/user/Contact'
import { CurrentUser } from '../../model/user/CurrentUser'
import { AlertArea } from '../../ui/AlertArea'
import { Form } from '../../ui/form'
import { addressFields } from '../../ui/form/address'
import { leaveEditor, RecordEditor, type Tab } from '../../ui/form/editor'
import { Loadable } from '../../ui/Loadable'
import { showSuccess } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { phoneFields } from './phoneFields'
import { tellSession } from './tellSession'

declare module '../../common/screenProps' {
  interface ScreenProps {
    contactProfile: { id: string }
  }
}

const readOwn = async () => (await new CurrentUser().fetch()).toJSON() as unknown as ContactRecord

/** Lets a client's contact keep their own contact details up to date. Only the office changes the name. */
const ContactProfile = observer(function ContactProfile({ id }: { id: string }) {
  const own = useLoaded('own', async () => new Contact(await readOwn()))
  if (String(vl.user.id) !== id) return <AlertArea>{t('errors.2016')}</AlertArea>
  return <Loadable of={own}>{(contact) => <Profile contact={contact} />}</Loadable>
})

const Profile = observer(function Profile({ contact }: { contact: Contact }) {
  const [form] = useState(
    () =>
      new Form(contact, {
        read: readOwn,
        refusedFields: { 3001: 'email', 2017: 'password', 2018: 'password' },
      }),
  )
  const tab: Tab<ContactRecord> = {
    name: 'general',
    label: t('people.carer.tabs.general'),
    sections: [
      {
        fields: [
          ...phoneFields(),
          { kind: 'text', path: 'email', label: t('form.email') },
          ...addressFields<ContactRecord>(''),
        ],
      },
      {
        title: t('people.carer.sign-in'),
        fields: [{ kind: 'secret', path: 'password', label: t('general.new password') }],
      },
    ],
  }
  return (
    <RecordEditor
      form={form}
      tabs={[tab]}
      title={contact.getFullName()}
      onSaved={() => {
        tellSession(contact)
        showSuccess(t('general.save successful'))
      }}
      onCancel={() => void leaveEditor()}
    />
  )
})

export default ContactProfile
