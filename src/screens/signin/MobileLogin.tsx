import { Anchor, Button, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ELanguageFI } from '../../common/constants'
import { hashHistory } from '../../common/navigation/HashHistory'
import { compilePattern } from '../../common/navigation/patterns'
import type { ScreenProps } from '../../common/screenProps'
import { language, t } from '../../common/texts'
import { uiVersion } from '../../common/version'
import { openOutside } from '../../platform/links'
import { AlertArea } from '../../ui/AlertArea'
import { later } from '../../ui/later'
import { AddUserDialog } from './AddUserDialog'
import { companyCode, isDefaultCode } from './companyCode'
import { firstMode, type Mode } from './firstMode'
import { LoginNumpad } from './LoginNumpad'
import { LoginUserlist } from './LoginUserlist'
import classes from './MobileLogin.module.css'
import { PinPad } from './PinPad'
import { getCurrentUsername, rememberedUsers, setCurrentUsername } from './rememberedUsers'
import { UnsupportedVersion } from './UnsupportedVersion'

declare module '../../common/screenProps' {
  interface ScreenProps {
    signIn: {
      state: 'reset' | 'resetSent' | undefined
      /** Set when the sign-in covers a page. */
      returnLockscreen?: boolean
      onClose?: () => void
    }
  }
}

/** Help-centre articles on signing in with the phone. */
const { VITE_MOBILE_LOGIN_HELP_FI: EMobileLoginHelpUrlFi, VITE_MOBILE_LOGIN_HELP_EN: EMobileLoginHelpUrlEn } =
  import.meta.env

const stateTexts = { reset: 'lostPass.pin changed', resetSent: 'lostPass.pin recovery sent' } as const

function begin({ state, returnLockscreen, onClose }: ScreenProps['signIn']) {
  const numpad = new LoginNumpad({ version: uiVersion, returnLockscreen, onClose })
  const { mode, username } = firstMode(returnLockscreen)
  if (username !== undefined) {
    numpad.refreshData(username)
    setCurrentUsername(username)
  }
  if (state) numpad.setMessage({ kind: 'success', text: stateTexts[state] })
  return { numpad, mode }
}

const resetLinks = [compilePattern('rp/new/:key'), compilePattern('rp/:key')]

/** The key of the reset link that has opened the page; null without one. */
const resetKeyOfAddress = () =>
  resetLinks.map((match) => match(hashHistory.fragment)?.[0]).find(Boolean) ?? null

const initials = (username: string) =>
  username
    .split(/[^\p{L}\d]+/u)
    .slice(0, 2)
    .map((part) => part[0])
    .join('')
    .toUpperCase()

const LostPass = later(async () => (await import('./LostPass')).default)
const CompanyCodeDialog = later(async () => (await import('./CompanyCodeDialog')).CompanyCodeDialog)

/** The sign-in of the phone: choosing a user, the PIN, and the company code for the first time. */
const MobileLogin = observer(function MobileLogin(props: ScreenProps['signIn']) {
  const { state, returnLockscreen = false } = props
  const [{ numpad, mode: startMode }] = useState(() => begin(props))
  const [mode, showMode] = useState(startMode)
  const [dialog, setDialog] = useState<'user' | 'code' | null>(null)
  // A reset link may have opened the app while a user is signed in.
  const [resetKey, setResetKey] = useState(() => (returnLockscreen ? resetKeyOfAddress() : null))
  const { isLoading, expiredPassword, message } = numpad
  const isChoosingUser = mode !== 'numPass'

  useEffect(() => {
    if (state) hashHistory.navigate('', { replace: true })
  }, [state])
  useEffect(() => (returnLockscreen ? numpad.watchLateRefusals() : undefined), [numpad, returnLockscreen])

  function setMode(next: Mode) {
    numpad.setMessage(null)
    showMode(next)
  }

  function selectUser(username: string) {
    numpad.refreshData(username)
    setCurrentUsername(username)
    setMode('numPass')
  }

  function showHelp() {
    const address = language() === ELanguageFI ? EMobileLoginHelpUrlFi : EMobileLoginHelpUrlEn
    if (address) openOutside(address)
    else numpad.setMessage({ kind: 'info', text: 'login.help from manager' })
  }

  function endReset(isReset: boolean) {
    setResetKey(null)
    // The link has also opened this screen behind the lock screen.
    if (resetKeyOfAddress()) hashHistory.navigate('', { trigger: true, replace: true })
    if (!isReset) return
    // The forgotten PIN must no longer unlock the phone.
    localStorage.removeItem('sessionHash')
    numpad.setMessage({ kind: 'success', text: stateTexts.reset })
  }

  if (numpad.isVersionUnsupported) return <UnsupportedVersion />
  if (resetKey !== null) return <LostPass resetKey={resetKey} onDone={endReset} />

  return (
    <>
      <div className={classes.screen}>
        <div className={classes.top}>
          <Title order={1} className={classes.brand}>
            Velmora
          </Title>
          {expiredPassword && (
            <AlertArea kind="warning">
              {t(numpad.areNewPinsDifferent ? 'validation.pins not matching' : 'general.expired password')}
            </AlertArea>
          )}
          {message && (
            <div onClick={() => numpad.setMessage(null)}>
              <AlertArea kind={message.kind}>{t(message.text)}</AlertArea>
            </div>
          )}
        </div>

        {isChoosingUser ? (
          <LoginUserlist
            isWelcome={mode === 'newUser' && !getCurrentUsername()}
            onSelect={selectUser}
            onNewUser={() => setDialog('user')}
          />
        ) : (
          <>
            {!expiredPassword && (
              <div className={classes.user}>
                <span className={classes.initials} aria-hidden>
                  {initials(numpad.username)}
                </span>
                <Text className={classes.name}>{numpad.username}</Text>
                <Button variant="default" size="md" h={48} onClick={() => setMode('userlist')}>
                  {t('login.changeUser')}
                </Button>
              </div>
            )}
            <PinPad
              entry={numpad.entry}
              prompt={numpad.prompt}
              isLoading={isLoading}
              onClear={() => numpad.clear()}
              onOk={() => void numpad.login()}
            />
            <div className={classes.below}>
              {!expiredPassword && isLoading && (
                <Button
                  variant="default"
                  size="md"
                  h={48}
                  className={classes.abort}
                  onClick={() => numpad.cancelLogin()}
                >
                  {t('login.cancelLogin')}
                </Button>
              )}
              {!expiredPassword && !isLoading && (
                <Anchor
                  href="#rp"
                  onClick={(event) => {
                    if (!returnLockscreen) return
                    // The link would open behind the lock screen, out of sight.
                    event.preventDefault()
                    setResetKey('')
                  }}
                >
                  {t('general.forgot my pin code')}
                </Anchor>
              )}
            </div>
          </>
        )}

        <footer className={classes.footer}>
          {!rememberedUsers().length && (
            <CompanyCode isHidden={isLoading || expiredPassword} onChange={() => setDialog('code')} />
          )}
          <div className={classes.lastRow}>
            <Text c="dimmed" size="sm">
              v.{uiVersion}
            </Text>
            <Anchor component="button" onClick={showHelp}>
              {t('login.cant login')}
            </Anchor>
          </div>
        </footer>
      </div>
      {dialog === 'user' && <AddUserDialog onAdd={selectUser} onClose={() => setDialog(null)} />}
      {dialog === 'code' && (
        <CompanyCodeDialog onChange={(code) => numpad.setBackend(code)} onClose={() => setDialog(null)} />
      )}
    </>
  )
})

interface CompanyCodeProps {
  /** When hidden, it keeps its place, so that no key moves. */
  isHidden: boolean
  onChange: () => void
}

const CompanyCode = observer(function CompanyCode({ isHidden, onChange }: CompanyCodeProps) {
  const code = companyCode()
  const isDefault = isDefaultCode(code)
  return (
    <div className={classes.companyCode} style={{ visibility: isHidden ? 'hidden' : undefined }}>
      {!isDefault && <Text>{t('login.company code')}:</Text>}
      <Anchor component="button" onClick={onChange}>
        {isDefault ? t('login.company code') : code}
      </Anchor>
    </div>
  )
})

export default MobileLogin
