import type { ReactNode } from 'react'
import classes from './InfoRow.module.css'

interface InfoRowProps {
  icon: ReactNode
  children: ReactNode
  /** Stands out: it is a note that somebody has pinned. */
  isPinned?: boolean
  /** What can be done about it, at the right. */
  control?: ReactNode
}

/** One thing to know about a client. */
export const InfoRow = ({ icon, children, isPinned, control }: InfoRowProps) => (
  <div className={`${classes.row} ${isPinned ? classes.pinned : ''}`}>
    <span className={classes.icon}>{icon}</span>
    <div className={classes.content}>{children}</div>
    {control}
  </div>
)
