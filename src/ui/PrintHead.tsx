import { observer } from 'mobx-react-lite'
import { getDateString } from '../common/dates'
import type { Client } from '../model/client/Client'
import classes from './PrintHead.module.css'
import { SheetFoot } from './SheetFoot'

/** Says on paper whose record it is, and what of it: the page around it stays on the screen. */
export const PrintHead = observer(function PrintHead({ client, title }: { client: Client; title: string }) {
  const dateOfBirth = client.get('dateOfBirth')
  return (
    <header className={classes.head}>
      <SheetFoot of={[client.getFullName(), dateOfBirth ? getDateString(dateOfBirth) : null, title]} />
      <h1>{client.getFullName()}</h1>
      <span>{client.get('healthCareId')}</span>
      <h2>{title}</h2>
    </header>
  )
})
