import { Anchor, Button, Group, Paper, Stack, TextInput, Title } from '@mantine/core'
import { IconSend } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type FormEvent } from 'react'
import { pageEvents } from '../../common/events'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t } from '../../common/texts'
import { validateMatchingPasswd } from '../../common/validators'
import { vl } from '../../common/vl'
import { userAgent } from '../../platform/device'
import { AlertArea } from '../../ui/AlertArea'
import { PasswordField } from '../../ui/PasswordField'
import { RichText } from '../../ui/RichText'
import { Feedback } from './Feedback'
import classes from './Login.module.css'
import { isExpired, refusalLines, signIn } from './webSignIn'

const chromeAddress = 'https://www.google.com/chrome/'
const labelled = { label: classes.label }
const isTestedBrowser = () => /chrome|crios/i.test(userAgent())

interface LoginProps {
  state?: 'reset' | 'resetSent'
  /** The screen covers the unsaved work of a user whose session has ended. */
  returnLockscreen?: boolean
}

/** The browser's sign-in, and the change of a password that has expired. */
const Login = observer(function Login({ state, returnLockscreen = false }: LoginProps) {
  const [username, setUsername] = useState(() => (returnLockscreen && vl.user.get('username')) || '')
  const [password, setPassword] = useState('')
  const [passwordConfirm, setPasswordConfirm] = useState('')
  /** The expired password, sent along until the back end accepts a new one. */
  const [loginPass, setLoginPass] = useState<string>()
  const [isSending, setIsSending] = useState(false)
  const [refusal, setRefusal] = useState<unknown>()
  const [isGivingFeedback, setIsGivingFeedback] = useState(false)
  const form = useRef<HTMLFormElement>(null)

  const expiredPassword = loginPass !== undefined
  const match = validateMatchingPasswd(passwordConfirm, password)
  const [isChecked, setIsChecked] = useState(false)

  useEffect(() => {
    if (state === 'reset') hashHistory.navigate('', { replace: true })
  }, [state])

  async function login(event: FormEvent) {
    event.preventDefault()
    setIsChecked(true)
    if (isSending || (expiredPassword && !match.isValid)) return
    setIsSending(true)
    setRefusal(undefined)
    try {
      await signIn(
        expiredPassword ? { username, password: loginPass, newPassword: password } : { username, password },
      )
      // Leave the screen as it is until the app replaces it.
      pageEvents.fire('login')
    } catch (error) {
      setIsSending(false)
      if (isExpired(error)) {
        setLoginPass(loginPass ?? password)
        setPassword('')
        setIsChecked(false)
      } else setRefusal(error)
    }
  }

  // After a refusal, focus the field to correct.
  useEffect(() => {
    if (isSending) return
    const names = expiredPassword ? ['password'] : ['username', 'password']
    const fields = names.map((name) => form.current!.elements.namedItem(name) as HTMLInputElement)
    const field = fields.find(({ value }) => !value) ?? fields.at(-1)!
    field.focus()
    field.select()
  }, [isSending, expiredPassword])

  return (
    <div id="loginRow" className={classes.screen}>
      <Title order={1} className={classes.brand}>
        Velmora
      </Title>
      {!isTestedBrowser() && (
        <AlertArea kind="warning">
          {t('general.incompatible browser')}{' '}
          <RichText
            text="general.chrometext"
            tags={{ link: (words) => <Anchor href={chromeAddress}>{words}</Anchor> }}
          />
        </AlertArea>
      )}
      <Paper p="xl">
        <form ref={form} onSubmit={(event) => void login(event)} noValidate>
          <Stack gap="lg">
            {state === 'reset' && !refusal && (
              <AlertArea kind="success">{t('lostPass.recovery successful')}</AlertArea>
            )}
            {returnLockscreen && <AlertArea kind="warning">{t('session.ended')}</AlertArea>}
            {expiredPassword && <AlertArea kind="warning">{t('general.expired password')}</AlertArea>}
            <AlertArea>{refusal ? refusalLines(refusal, expiredPassword) : null}</AlertArea>
            {!expiredPassword && (
              <TextInput
                name="username"
                label={t('general.email or username')}
                classNames={labelled}
                autoCapitalize="none"
                autoCorrect="off"
                autoComplete="username"
                disabled={isSending}
                value={username}
                onChange={(event) => setUsername(event.currentTarget.value)}
              />
            )}
            <PasswordField
              key={expiredPassword ? 'new' : 'present'}
              name="password"
              label={t(expiredPassword ? 'general.new password' : 'general.password')}
              classNames={labelled}
              autoComplete={expiredPassword ? 'new-password' : 'current-password'}
              disabled={isSending}
              value={password}
              onChange={(event) => setPassword(event.currentTarget.value)}
            />
            {expiredPassword && (
              <PasswordField
                name="passwordConfirm"
                label={t('general.confirm password')}
                classNames={labelled}
                autoComplete="new-password"
                disabled={isSending}
                error={(isChecked || passwordConfirm) && match.message}
                value={passwordConfirm}
                onChange={(event) => setPasswordConfirm(event.currentTarget.value)}
              />
            )}
            <Button type="submit" size="md" fullWidth loading={isSending}>
              {t('login.login')}
            </Button>
          </Stack>
        </form>
      </Paper>
      {/* These would lead away from the unsaved work behind this screen. */}
      {!returnLockscreen && (
        <Group justify="space-between">
          <Anchor href="#rp">{t('general.forgot my password')}</Anchor>
          <Button
            variant="subtle"
            leftSection={<IconSend size={18} />}
            onClick={() => setIsGivingFeedback(true)}
          >
            {t('general.feedback')}
          </Button>
        </Group>
      )}
      {isGivingFeedback && <Feedback onRemoved={() => setIsGivingFeedback(false)} />}
    </div>
  )
})

export default Login
