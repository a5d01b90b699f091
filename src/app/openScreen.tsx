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
/** The sign-in screen is done with once somebody has signed in. */
let isSignIn = false

/** The code of the screen that the address names could not be loaded. */
let hasFailed = false
export const isScreenMissing = () => hasFailed

/** Whether there is a screen to stay on. */
export const isScreenShown = () => Boolean(regions.content) && !isSignIn

/** What a screen is given must be said, unless it takes nothing. */
type Given<N extends ScreenName> = NoProps extends ScreenProps[N]
  ? [options?: ScreenProps[N], fullWidth?: boolean]
  : [options: ScreenProps[N], fullWidth?: boolean]

/** Loads a screen and shows it, unless another one has been asked for meanwhile. */
export async function openScreen<N extends ScreenName>(name: N, ...given: Given<N>) {
  const [options, fullWidth = false] = given
  const request = (latest = {})
  const earlier = regions.modals
  try {
    const Screen = (await screens[name]?.())?.default ?? UnavailableScreen
    if (request !== latest) return
    // A new key: the same screen with another record starts afresh.
    const screen = createElement(Screen as ComponentType<object>, options)
    setContent(createElement(ScreenBoundary, { key: ++shown }, screen), { fullWidth, earlier })
    isSignIn = name === 'signIn'
    hasFailed = false
  } catch (error) {
    trackError(error)
    if (request !== latest) return
    hasFailed = true
    const message = t('general.errors.error loading content')
    // After a sign-out nothing of the earlier user stays in view.
    if (isScreenShown() && name !== 'signIn') {
      // What is there stays, and nothing goes on turning.
      runInAction(() => (regions.isLoading = false))
      showError(message)
      return
    }
    const retry = <RetryButton onClick={() => void openScreen(name, ...given)} />
    setContent(<AlertArea button={retry}>{message}</AlertArea>)
  }
}

/** Stands in for a part of the system that this installation doesn't have. */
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
      {/* An account without a user record sees no menu. */}
      {vl.user.initialize && (
        <Button variant="default" onClick={() => pageEvents.fire('logout')}>
          {t('login.logout')}
        </Button>
      )}
    </Stack>
  )
})
