import { MantineThemeProvider, type MantineThemeOverride } from '@mantine/core'
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { keepDoubleTap } from '../ui/doubleTap'
import { Loadable, Spinner } from '../ui/Loadable'
import { regions } from '../ui/regions'
import { layers } from '../ui/theme/layers'
import { useLoaded } from '../ui/useLoaded'
import { usePageMark } from '../ui/usePageMark'
import classes from './LockScreen.module.css'
import { screens } from './screens'

export function closeLockScreen() {
  // The second tap of a double tap on OK must not reach the open visit.
  keepDoubleTap()
  runInAction(() => (regions.login = null))
}
export const openLockScreen = () => runInAction(() => (regions.login = <LockScreen />))
/** Covers a page that is about to be replaced. */
export const showSpinner = () => runInAction(() => (regions.login = <Spinner />))

/** The sign-in on top of everything else. It covers the page at once, even while it loads. */
const LockScreen = observer(function LockScreen() {
  const signIn = useLoaded('signIn', () => screens.signIn!())
  return (
    <Loadable of={signIn}>
      {({ default: SignIn }) => <SignIn state={undefined} returnLockscreen onClose={closeLockScreen} />}
    </Loadable>
  )
})

/** What opens from the lock screen must be in its layer too, or it would open behind it. */
const theme: MantineThemeOverride = {
  components: { Portal: { defaultProps: { target: '#lockLayer' } } },
}

/** Above everything except the toasts, so that it hides the page with all its dialogs. */
export function LockLayer({ children }: { children: ReactNode }) {
  usePageMark('locked')
  return (
    <div id="lockLayer" className={classes.layer} style={{ zIndex: layers.lockScreen }}>
      <MantineThemeProvider theme={theme}>{children}</MantineThemeProvider>
    </div>
  )
}
