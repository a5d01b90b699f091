import { Button, Stack, Text, Title } from '@mantine/core'
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { createElement, type ComponentType } from 'react'
import { pageEvents } from '../common/events'
import { hashHistory } from '../common/navigation/HashHistory'
import type { NoProps, ScreenName, ScreenProps } from '../common/screenProps'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { trackError } from '../platform/crashReports'
import { AlertArea } from '../ui/AlertArea'
import { regions, setContent } from '../ui/regions'
import { RetryButton } from '../ui/RetryButton'
import { ScreenBoundary } from '../ui/ScreenBoundary'
import { showError } from '../ui/toasts'
import { screens } from './screens'

let latest = {}
let shown = 0
/** Whether the sign-in screen is open. Nobody stays on it after signing in. */
let isSignIn = false

/** Whether the screen of the current address couldn't be loaded. */
let hasFailed = false
export const isScreenMissing = () => hasFailed

/** Whether there is a screen to stay on. */
export const isScreenShown = () => Boolean(regions.content) && !isSignIn

/** A screen's props are required, unless it has none. */
type Given<N extends ScreenName> = NoProps extends ScreenProps[N]
  ? [options?: ScreenProps[N], fullWidth?: boolean]
  : [options: ScreenProps[N], fullWidth?: boolean]

/** Loads a screen and shows it, unless another one has been requested in the meantime. */
export async function openScreen<N extends ScreenName>(name: N, ...given: Given<N>) {
  const [options, fullWidth = false] = given
  const request = (latest = {})
  const earlier = regions.modals
  try {
    const Screen = (await screens[name]?.())?.default ?? UnavailableScreen
    if (request !== latest) return
    // With a new key, the same screen starts afresh for another record.
    const screen = createElement(Screen as ComponentType<object>, options)
    setContent(createElement(ScreenBoundary, { key: ++shown }, screen), { fullWidth, earlier })
    isSignIn = name === 'signIn'
    hasFailed = false
  } catch (error) {
    trackError(error)
    if (request !== latest) return
    hasFailed = true
    const message = t('general.errors.error loading content')
    // After a sign-out, nothing of the previous user may stay in view.
    if (isScreenShown() && name !== 'signIn') {
      // Keep the current screen, and stop the spinner.
      runInAction(() => (regions.isLoading = false))
      showError(message)
      return
    }
    const retry = <RetryButton onClick={() => void openScreen(name, ...given)} />
    setContent(<AlertArea button={retry}>{message}</AlertArea>)
  }
}

/** Replaces a part of the system that this installation doesn't have. */
const UnavailableScreen = observer(function UnavailableScreen() {
  return (
    <Stack align="center" p="xl" gap="md">
      <Title order={2}>{t('general.not available')}</Title>
      <Text>{t('general.not available text')}</Text>
      {hashHistory.fragment && (
        <Button variant="default" onClick={() => hashHistory.back()}>
          {t('functions.back')}
        </Button>
      )}
      {/* An account without a user record has no menu. */}
      {vl.user.initialize && (
        <Button variant="default" onClick={() => pageEvents.fire('logout')}>
          {t('login.logout')}
        </Button>
      )}
    </Stack>
  )
})
