import { Button, Textarea, TextInput } from '@mantine/core'
import { IconPower } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { Spinner } from '../../ui/Loadable'
import { logOut } from '../../ui/logOut'
import { RetryButton } from '../../ui/RetryButton'
import { showSuccess } from '../../ui/toasts'
import { useAction } from '../../ui/useAction'
import { useLoaded } from '../../ui/useLoaded'
import { ActionPage, ActionSection } from '../../ui/actionPage'
import { getProfileFields, keepOwnFields, loadProfile } from './ownProfile'

declare module '../../common/screenProps' {
  interface ScreenProps {
    profile: NoProps
  }
}

/** The carer's own page: the details that the organisation asks for, and the sign-out. */
const Profile = observer(function Profile() {
  const { data: form, isLoading, error, reload } = useLoaded('profile', loadProfile)
  const { run, isRunning, failure } = useAction(() => form!.save())
  const fields = form ? getProfileFields() : []
  const problems = form ? Object.values(form.problems) : []

  async function save() {
    const isHere = hashHistory.watch()
    if (!(await run())) return
    keepOwnFields(form!.record.get('custom1'))
    showSuccess(`${t('general.success')} ${t('general.save successful')}`)
    // While the network was slow, the carer may have gone on to something else.
    if (isHere()) hashHistory.back()
  }

  return (
    <ActionPage
      title={form?.record.getFullName()}
      action={fields.length ? t('functions.save') : undefined}
      onAction={save}
      isRunning={isRunning}
      failure={problems.length ? [`${t('validation.fix validations')} (${problems.join(', ')})`] : failure}
    >
      {isLoading && <Spinner />}
      {error !== undefined && (
        <AlertArea button={<RetryButton onClick={reload} />}>
          {t('general.errors.error loading content')}
        </AlertArea>
      )}
      {form &&
        fields.map(({ key, required, parts }) => (
          <ActionSection key={key}>
            {parts.map(({ part, path, label }) => {
              const Field = part === 't1' ? Textarea : TextInput
              return (
                <Field
                  key={part}
                  label={label}
                  withAsterisk={required}
                  placeholder={t('placeholders.enter text')}
                  autoComplete="off"
                  maxLength={part === 't1' ? 500 : 200}
                  {...(part === 't1' && { rows: 5 })}
                  {...form.text(path as never)}
                />
              )
            })}
          </ActionSection>
        ))}
      <ActionSection>
        <Button variant="default" leftSection={<IconPower />} onClick={() => void logOut()}>
          {t('login.logout')}
        </Button>
      </ActionSection>
    </ActionPage>
  )
})

export default Profile
