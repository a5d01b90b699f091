import { Anchor, Button, Text, TextInput, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type FormEvent } from 'react'
import { hashHistory } from '../../common/navigation/HashHistory'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AlertArea } from '../../ui/AlertArea'
import { PasswordField } from '../../ui/PasswordField'
import classes from './MobileLogin.module.css'
import { PasswordReset } from './PasswordReset'
import { PinPad } from './PinPad'
import { setCurrentUsername } from './rememberedUsers'

declare module '../../common/screenProps' {
  interface ScreenProps {
    lostPassword: { resetKey: string | undefined; newUser: boolean }
  }
}

interface LostPassProps {
  resetKey?: string
  /** On the lock screen: what to do instead of going to the sign-in screen. */
  onDone?: (isReset: boolean) => void
}

function showSignIn(username: string) {
  setCurrentUsername(username)
  // The reset has ended all sessions of the user, this one too.
  if (vl.user.id) vl.doLogout()
  hashHistory.navigate('reset', { trigger: true })
}

/** Requests the reset of a forgotten password or PIN. Opened by a reset link, sets the new one. */
const LostPass = observer(function LostPass({ resetKey, onDone }: LostPassProps) {
  const isPhone = vl.phoneApp
  const [reset] = useState(
    () =>
      new PasswordReset({
        key: resetKey,
        isPhone,
        onReset: () => (onDone ? onDone(true) : showSignIn(reset.username)),
      }),
  )
  const { step, isSending, fieldMessage, username } = reset
  useEffect(() => {
    if (resetKey) void reset.checkLink()
  }, [reset, resetKey])
  const hasKeypad = step === 'newSecret' && isPhone
  const field = (name: 'email' | 'sms' | 'password' | 'passwordConfirm') => ({
    value: reset[name],
    // A disabled field would lose the focus, which the user needs for a correction after a refusal.
    readOnly: isSending,
    onChange: (event: { currentTarget: HTMLInputElement }) => reset.set(name, event.currentTarget.value),
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    void reset.submit()
  }

  const instructions = {
    name: t('lostPass.lost password instructions'),
    phoneDigits: t('lostPass.enter phone last nums', { sms: reset.phoneHint }),
    newSecret: username
      ? t(isPhone ? 'lostPass.new pin of' : 'lostPass.new password of', { username })
      : t('lostPass.reset password instructions'),
    sent: '',
    spent: '',
  }[step]

  return (
    <form className={`${classes.screen} ${hasKeypad ? '' : classes.typed}`} onSubmit={submit} noValidate>
      <div className={classes.top}>
        <Title order={1} className={classes.brand}>
          Velmora
        </Title>
        {instructions && <Text>{instructions}</Text>}
        <AlertArea kind="success">{reset.success}</AlertArea>
        <AlertArea>{step === 'spent' ? t('lostPass.link spent') : reset.errors}</AlertArea>
        {hasKeypad && <AlertArea>{fieldMessage}</AlertArea>}
      </div>
      {step === 'name' && (
        <TextInput
          key="name"
          label={t('general.email or username')}
          inputMode="email"
          autoCapitalize="none"
          autoCorrect="off"
          autoComplete="username"
          autoFocus
          {...field('email')}
        />
      )}
      {step === 'phoneDigits' && (
        <TextInput key="digits" label={t('form.phone')} inputMode="numeric" autoFocus {...field('sms')} />
      )}
      {step === 'newSecret' && !isPhone && (
        <>
          <PasswordField
            label={t('general.password')}
            autoComplete="new-password"
            autoFocus
            {...field('password')}
          />
          <PasswordField
            label={t('general.confirm password')}
            autoComplete="new-password"
            error={fieldMessage}
            {...field('passwordConfirm')}
          />
        </>
      )}
      {hasKeypad && (
        <PinPad
          entry={reset.entry}
          prompt={reset.entry.newPin ? 'login.inputPinConfirm' : 'login.inputPin'}
          isLoading={isSending}
          onClear={() => reset.entry.clear()}
          onOk={() => void reset.submit()}
        />
      )}
      {step === 'spent' && (
        <Button size="lg" onClick={() => reset.askForLink()}>
          {t('lostPass.new link')}
        </Button>
      )}
      {step !== 'sent' && step !== 'spent' && !hasKeypad && (
        <Button type="submit" size="lg" loading={isSending}>
          {t('functions.send')}
        </Button>
      )}
      <div className={classes.below}>
        <Anchor
          href="#"
          onClick={(event) => {
            if (!onDone) return
            event.preventDefault()
            onDone(false)
          }}
        >
          {t('login.back to login')}
        </Anchor>
      </div>
    </form>
  )
})

export default LostPass
