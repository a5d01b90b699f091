import { observer } from 'mobx-react-lite'
import { hashHistory } from '../common/navigation/HashHistory'
import { vl } from '../common/vl'
import { LockLayer } from '../ui/LockLayer'
import { regions } from '../ui/regions'
import { Footer } from './Footer'
import { LeaveDialog } from './LeaveDialog'
import { MenuBar } from './menu/MenuBar'
import { SessionDialog } from './SessionDialog'
import classes from './Shell.module.css'
import { UpdatedDialog } from './UpdatedDialog'

/** The root of the page: the menu bar of the user's role, the present screen, and what lies above them. */
export const Shell = observer(function Shell() {
  const { content, login, fullWidth } = regions
  const isSignedIn = Boolean(vl.user.id && vl.collectionsReady)
  // A link to a new password may open where somebody else is signed in.
  const isReset = /^rp(\/|$)/.test(hashHistory.fragment)
  // On the phone the other screens have their last buttons there.
  const hasFooter = vl.phoneApp ? isSignedIn && !hashHistory.fragment : !fullWidth
  return (
    <>
      <div className={classes.page} inert={Boolean(login)}>
        {isSignedIn && !isReset && <MenuBar />}
        <main
          id="content"
          tabIndex={-1}
          className={`${classes.content} ${fullWidth ? classes.fullWidth : ''}`}
        >
          {content}
        </main>
        {content && hasFooter && <Footer />}
      </div>
      <LeaveDialog />
      <SessionDialog />
      <UpdatedDialog />
      {login && <LockLayer>{login}</LockLayer>}
    </>
  )
})
