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

/** The root of the page: the menu bar for the user's role, the current screen, and everything on top of them. */
export const Shell = observer(function Shell() {
  const { content, login, fullWidth } = regions
  const isSignedIn = Boolean(vl.user.id && vl.collectionsReady)
  // A link for a new password may open in a browser where somebody else is signed in.
  const isReset = /^rp(\/|$)/.test(hashHistory.fragment)
  // On the phone, other screens have their buttons at the bottom.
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
 * When another screen opens, moves the focus to its heading for the keyboard and screen readers, because the previous
 * element is gone or in the menu. If a field or dialog has taken the focus by then, it keeps it: the user may be
 * typing.
 */
function useScreenFocus(content: ReactNode) {
  const main = useRef<HTMLElement>(null)
  const hasOpened = useRef(false)
  useEffect(() => {
    if (!content) return
    const isFirst = !hasOpened.current
    hasOpened.current = true
    const focused = document.activeElement
    if (isFirst || !main.current || focused?.closest('#content > *, [role=dialog], input')) return
    const heading = main.current.querySelector('h1')
    heading?.setAttribute('tabindex', '-1')
    ;(heading ?? main.current).focus({ preventScroll: true })
  }, [content])
  return main
}
