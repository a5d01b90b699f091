import { observer } from 'mobx-react-lite'
import type { Client } from '../../model/client/Client'
import { RisksCollectionView } from '../client'
import classes from './sections.module.css'

/** The risks from the patient-record system. */
export const ClientViewMobileRisks = observer(function ClientViewMobileRisks({ client }: { client: Client }) {
  return (
    <div className={`${classes.section} ${classes.risks}`}>
      <RisksCollectionView collection={client.getRisks()} />
    </div>
  )
})
