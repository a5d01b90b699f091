import { observer } from 'mobx-react-lite'
import type { Client } from '../model/client/Client'
import classes from './PrintHead.module.css'

/** Says on paper whose record it is, and what of it: the page around it stays on the screen. */
export const PrintHead = observer(function PrintHead({ client, title }: { client: Client; title: string }) {
  return (
    <header className={classes.head}>
      <h1>{client.getFullName()}</h1>
      <span>{client.get('healthCareId')}</span>
      <h2>{title}</h2>
    </header>
  )
})
