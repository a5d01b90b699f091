import { observer } from 'mobx-react-lite'
import { regions } from '../ui/regions'
import { LeaveDialog } from './LeaveDialog'
import classes from './Shell.module.css'

/** The root of the page: the menu bar of the user's role, the present screen, and what lies above them. */
export const Shell = observer(function Shell() {
  return (
    <>
      <main id="content" className={regions.fullWidth ? classes.fullWidth : classes.content}>
        {regions.content}
      </main>
      <LeaveDialog />
      {regions.login && <div className={classes.login}>{regions.login}</div>}
    </>
  )
})
