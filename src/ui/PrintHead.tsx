import { observer } from 'mobx-react-lite'
import { getDateString } from '../common/dates'
import type { Client } from '../model/client/Client'
import classes from './PrintHead.module.css'
import { SheetFoot } from './SheetFoot'

interface SheetHeadProps {
  name: string
  /** Stands beside the name. */
  id?: string | null
  title: string
  /** Stands with name and title below each sheet. */
  mark?: string | null
}

/** Says on paper what stands there: the page around it stays on the screen. */
export const SheetHead = ({ name, id, title, mark }: SheetHeadProps) => (
  <header className={classes.head}>
    <SheetFoot of={[name, mark, title]} />
    <h1>{name}</h1>
    <span>{id}</span>
    <h2>{title}</h2>
  </header>
)

/** Says on paper whose record it is, and what of it. */
export const PrintHead = observer(function PrintHead({ client, title }: { client: Client; title: string }) {
  const dateOfBirth = client.get('dateOfBirth')
  return (
    <SheetHead
      name={client.getFullName()}
      id={client.get('healthCareId')}
      title={title}
      mark={dateOfBirth ? getDateString(dateOfBirth) : null}
    />
  )
})
