import { observer } from 'mobx-react-lite'
import { getDateString } from '../common/dates'
import type { Client } from '../model/client/Client'
import classes from './PrintHead.module.css'
import { SheetFoot } from './SheetFoot'

interface SheetHeadProps {
  name: string
  /** Printed next to the name. */
  id?: string | null
  title: string
  /** Printed with the name and title at the foot of each sheet. */
  mark?: string | null
}

/** The heading of a printout. It says what the sheet shows, as the page around it isn't printed. */
export const SheetHead = ({ name, id, title, mark }: SheetHeadProps) => (
  <header className={classes.head}>
    <SheetFoot of={[name, mark, title]} />
    <h1>{name}</h1>
    <span>{id}</span>
    <h2>{title}</h2>
  </header>
)

/** The heading of a printout about a client: whose record it is, and which part of it. */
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
