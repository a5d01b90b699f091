import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { vl } from '../../common/vl'
import classes from './InfoRow.module.css'

interface InfoRowProps {
  icon: ReactNode
  children: ReactNode
  /** Makes a pinned note stand out. */
  isPinned?: boolean
  /** A button on the right. */
  control?: ReactNode
}

/** One thing to know about a client. */
export const InfoRow = observer(function InfoRow({ icon, children, isPinned, control }: InfoRowProps) {
  return (
    <div
      className={`${classes.row} ${isPinned ? classes.pinned : ''}`}
      data-desktop={!vl.phoneApp || undefined}
    >
      <span className={classes.icon}>{icon}</span>
      <div className={classes.content}>{children}</div>
      {control}
    </div>
  )
})
