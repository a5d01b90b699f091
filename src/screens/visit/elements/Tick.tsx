import { IconCheck } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import classes from './elements.module.css'

/** Marks what is filled in. */
export const Tick = observer(function Tick() {
  return <IconCheck className={classes.tick} size={28} stroke={3} aria-hidden />
})

/** The box of a checkbox; one that can't be changed is just a tick, or nothing. */
export const TickBox = observer(function TickBox({
  isTicked,
  isReadOnly,
}: {
  isTicked: boolean
  isReadOnly: boolean
}) {
  if (isReadOnly) return isTicked && <Tick />
  return (
    <span className={classes.tickBox} data-ticked={isTicked || undefined} aria-hidden>
      {isTicked && <IconCheck size={28} stroke={3} />}
    </span>
  )
})
