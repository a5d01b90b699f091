import { observer } from 'mobx-react-lite'
import { Loadable } from '../ui/Loadable'
import { useLoaded } from '../ui/useLoaded'
import { screens } from './screens'

/** The phone's sign-in over everything else. It covers the page at once, also while it loads. */
export const LockScreen = observer(function LockScreen({ onClose }: { onClose: () => void }) {
  const signIn = useLoaded('signIn', () => screens.signIn!())
  return (
    <Loadable of={signIn}>
      {({ default: SignIn }) => <SignIn state={undefined} returnLockscreen onClose={onClose} />}
    </Loadable>
  )
})
