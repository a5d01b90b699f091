import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t, type TextKey } from '../common/texts'
import classes from './Details.module.css'

/** The details of a record: a list of `Detail`. */
export const Details = ({ children }: { children: ReactNode }) => (
  <dl className={classes.details}>{children}</dl>
)

/** A value below its label; an empty one shows as "-". */
export const Detail = observer(function Detail({ label, children }: { label: TextKey; children: ReactNode }) {
  return (
    <>
      <dt>{t(label)}</dt>
      <dd>{children == null || children === '' ? '-' : children}</dd>
    </>
  )
})
