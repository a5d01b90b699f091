import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { AlertArea } from '../AlertArea'
import classes from './ActionPage.module.css'

interface ActionBarProps {
  /** The way back, then the next step, marked `data-next`: it takes the room that is left. */
  children: ReactNode
  /** Why the last try failed. */
  failure?: ReactNode | readonly string[]
  /** Why the next step can't be taken now. */
  hindrance?: string | null | false
}

/** Always in reach at the bottom edge of a phone's page, below which it comes last. */
export const ActionBar = observer(function ActionBar({ children, failure, hindrance }: ActionBarProps) {
  return (
    <div className={classes.bar}>
      <AlertArea>{failure}</AlertArea>
      {hindrance && <div className={classes.hindrance}>{hindrance}</div>}
      <div className={classes.buttons}>{children}</div>
    </div>
  )
})

/** A page of the phone as high as the window, so that its bar lies at the bottom edge also when there is little on it. */
export const PhonePage = ({ children, bar }: { children: ReactNode; bar: ReactNode }) => (
  <div className={classes.page}>
    <div className={classes.content}>{children}</div>
    {bar}
  </div>
)
