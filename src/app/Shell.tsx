import { observer } from 'mobx-react-lite'
import { useEffect, useRef, type ReactNode } from 'react'
import { hashHistory } from '../common/navigation/HashHistory'
import { vl } from '../common/vl'
import { regions } from '../ui/regions'
import { Footer } from './Footer'
import { LeaveDialog } from './LeaveDialog'
import { LockLayer } from './LockScreen'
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
  const main = useScreenFocus(content)
  return (
    <>
      <div className={classes.page} inert={Boolean(login)}>
        {isSignedIn && !isReset && <MenuBar />}
        <main
          ref={main}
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

/**
 * With each further screen the keyboard and the screen reader go on at its heading: what they were on has gone, or lies in the
 * menu. Where a field or a dialog has taken the focus meanwhile, it stays: somebody may be typing.
 */
function useScreenFocus(content: ReactNode) {
  const main = useRef<HTMLElement>(null)
  const last = useRef<ReactNode>(null)
  useEffect(() => {
    const isFurther = Boolean(last.current && content)
    last.current = content
    const focused = document.activeElement
    if (!isFurther || !main.current || focused?.closest('#content > *, [role=dialog], input')) return
    const heading = main.current.querySelector('h1')
    heading?.setAttribute('tabindex', '-1')
    ;(heading ?? main.current).focus({ preventScroll: true })
  }, [content])
  return main
}
