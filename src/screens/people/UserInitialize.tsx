import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { pageEvents } from '../../common/events'
import { t } from '../../common/texts'
import { CurrentUser, CurrentUserRole } from '../../model/user/CurrentUser'
import type { UserRecord } from '../../model/user/UserRecord'
import { Form } from '../../ui/form'
import { RecordEditor, type Tab } from '../../ui/form/editor'
import { useLoaded } from '../../ui/useLoaded'
import { roleNameOf } from './lists'
import classes from './people.module.css'
import { phoneFields } from './phoneFields'

declare module '../../common/screenProps' {
  interface ScreenProps {
    userInitialize: NoProps
  }
}

/** The first screen of a new account asks for its user's name and contact details. */
const UserInitialize = observer(function UserInitialize() {
  const [form] = useState(
    () =>
      new Form(new CurrentUser(), {
        send: (copy, options) => copy.complete(options),
        refusedFields: { 3001: 'email' },
      }),
  )
  const { data: role } = useLoaded('role', () => new CurrentUserRole().fetch())
  const roleText = role ? t('people.user.your role', { role: roleNameOf(role.get('userRole')) }) : ''
  const tab: Tab<UserRecord> = {
    name: 'general',
    label: t('people.carer.tabs.general'),
    sections: [
      {
        title: `${t('people.user.who are you')} ${roleText}`,
        fields: [
          { kind: 'text', path: 'lastname', label: t('form.lastname'), autoComplete: 'family-name' },
          { kind: 'text', path: 'firstnames', label: t('form.firstnames'), autoComplete: 'given-name' },
          { kind: 'text', path: 'email', label: t('form.email'), autoComplete: 'email' },
          ...phoneFields(),
        ],
      },
    ],
  }

  /** Continues like any other sign-in. */
  function begin() {
    localStorage.setItem('user', JSON.stringify(form.record.toJSON()))
    pageEvents.fire('login')
  }

  return (
    <>
      <div className={classes.welcome}>
        {/* Without a record there is no menu to sign out from. */}
        <Button variant="default" onClick={() => pageEvents.fire('logout')}>
          {t('login.logout')}
        </Button>
      </div>
      <RecordEditor form={form} tabs={[tab]} title={t('people.user.welcome')} onSaved={begin} />
    </>
  )
})

export default UserInitialize
