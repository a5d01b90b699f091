import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { keepDoubleTap } from '../ui/doubleTap'
import { Loadable } from '../ui/Loadable'
import { regions } from '../ui/regions'
import { useLoaded } from '../ui/useLoaded'
import { screens } from './screens'

export function closeLockScreen() {
  // The second tap on OK must not reach the open visit.
  keepDoubleTap()
  runInAction(() => (regions.login = null))
}
export const openLockScreen = () => runInAction(() => (regions.login = <LockScreen />))

/** The sign-in over everything else. It covers the page at once, also while it loads. */
const LockScreen = observer(function LockScreen() {
  const signIn = useLoaded('signIn', () => screens.signIn!())
  return (
    <Loadable of={signIn}>
      {({ default: SignIn }) => <SignIn state={undefined} returnLockscreen onClose={closeLockScreen} />}
    </Loadable>
  )
})
