import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { EUserRoleSystemAdmin } from '../../common/constants'
import { hashHistory } from '../../common/navigation/HashHistory'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyManagerLimitedTeams } from '../../common/propertyNames'
import type { ScreenProps } from '../../common/screenProps'
import { isAdministrator, isUserRole } from '../../common/signedIn'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { isOfficeRole, officeAccounts, officeRoleOf, type OfficeRole } from '../../model/user/officeAccounts'
import { User } from '../../model/user/User'
import type { UserRecord } from '../../model/user/UserRecord'
import { AlertArea } from '../../ui/AlertArea'
import { Form } from '../../ui/form'
import { leaveEditor, PictureButton, RecordEditor, type Field, type Section } from '../../ui/form/editor'
import { Loadable } from '../../ui/Loadable'
import { showSuccess } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import { invitationHint } from './invitationHint'
import { mayMakeSuperAdmins } from './lists'
import { teamOptions } from './options'
import { phoneFields } from './phoneFields'
import { tellSession } from './tellSession'

declare module '../../common/screenProps' {
  interface ScreenProps {
    userEdit: { id: string | undefined; userLevel: string | undefined }
  }
}

const mayEditOthers = () => isAdministrator() || isUserRole(EUserRoleSystemAdmin)

/** Loads a user. Older addresses don't give the role, so it then comes from the user's record. */
async function load(id: string | undefined, userLevel: string | undefined) {
  const known = officeRoleOf(userLevel)
  if (!id) return { role: known, user: known ? new officeAccounts[known].Record() : new User() }
  const any = known ? undefined : await new User({ id: Number(id) }).fetch()
  const role = known ?? any!.get('role')
  // Users outside the office are read from the address of all users.
  if (!isOfficeRole(role)) return { role: undefined, user: any! }
  return { role, user: await new officeAccounts[role].Record({ id: Number(id) }).fetch() }
}

/** Edits an office user: users their own record, administrators anybody's. */
const UserEdit = observer(function UserEdit({ id, userLevel }: ScreenProps['userEdit']) {
  const loaded = useLoaded(`${userLevel}/${id}`, () => load(id, userLevel))
  const teams = useShared('teamCollection')
  if (!mayEditOthers() && String(vl.user.id) !== id) return <AlertArea>{t('errors.2016')}</AlertArea>
  return (
    <Loadable of={teams}>
      {() => <Loadable of={loaded}>{({ user, role }) => <UserEditor user={user} role={role} />}</Loadable>}
    </Loadable>
  )
})

const UserEditor = observer(function UserEditor({
  user,
  role,
}: {
  user: User
  role: OfficeRole | undefined
}) {
  const [form] = useState(
    () =>
      new Form(user, {
        refusedFields: { 3001: 'username', 2017: 'password', 2018: 'password', 2027: 'password' },
      }),
  )
  const isOwn = user.id !== null && user.id === vl.user.id
  const name = user.getFullName()
  const mayOpenAccount = role !== 'superAdmin' || mayMakeSuperAdmins()
  const mayLimitTeams =
    mayEditOthers() &&
    (role === 'manager' || role === 'clientcoordinator') &&
    isPropertyEnabled(EPropertyManagerLimitedTeams)
  // Users can't lock themselves out.
  const mayBlock = mayEditOthers() && !isOwn && !form.record.isNew()

  /** Password resets go to these, so only users who may open the account can change them. */
  const way = (field: Field<UserRecord> & { path: 'email' | 'phonenumbers.phoneMobile' }) =>
    mayOpenAccount ? field : { ...field, kind: 'own' as const, draw: () => user.get(field.path) || '-' }
  const [mobile, ...otherPhones] = phoneFields()

  const person: Section<UserRecord> = {
    fields: [
      { kind: 'text', path: 'lastname', label: t('form.lastname') },
      { kind: 'text', path: 'firstnames', label: t('form.firstnames') },
      way({ kind: 'text', path: 'email', label: t('form.email') }),
      way(mobile),
      ...otherPhones,
    ],
  }
  const signIn: Section<UserRecord> = {
    title: t('people.carer.sign-in'),
    fields: [
      mayEditOthers() && { kind: 'text', path: 'username', label: t('people.contact.username') },
      { kind: 'secret', path: 'password', label: t('general.new password'), hint: invitationHint(form) },
      mayLimitTeams && {
        kind: 'several',
        path: 'allowedTeams',
        label: t('people.user.allowed teams'),
        options: teamOptions(),
      },
      mayBlock && { kind: 'tick', path: 'enabled', label: t('people.user.active'), isWide: true },
    ],
  }
  const sections = mayOpenAccount ? [person, signIn] : [person]

  const showOwn = () => isOwn && tellSession(user)

  function leave(isDone: boolean) {
    showOwn()
    vl.userCollection?.markFetchingRequired()
    showSuccess(t('general.save successful'))
    if (isDone) hashHistory.back()
  }

  return (
    <RecordEditor
      form={form}
      tabs={[{ name: 'general', label: t('people.carer.tabs.general'), sections }]}
      title={name || t(officeAccounts[role ?? 'manager'].add)}
      picture={
        role && <PictureButton kind={officeAccounts[role].pictures} record={user} onStored={showOwn} />
      }
      trail={
        isAdministrator()
          ? [
              { label: t('nav.people'), to: '#people' },
              { label: t('people.users'), to: '#people/users' },
            ]
          : undefined
      }
      onSaved={leave}
      onCancel={() => void leaveEditor()}
    />
  )
})

export default UserEdit
