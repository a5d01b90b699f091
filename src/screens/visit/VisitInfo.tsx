import { observer } from 'mobx-react-lite'
import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyMobileShowVisitType } from '../../common/propertyNames'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { Visit } from '../../model/visit/Visit'
import { addNote, dismissNote } from '../../offline/ClientFactory'
import { ClientBirthdayReminder, ClientNoteContainer, InfoRow, RisksCollectionView } from '../client'
import classes from './VisitScreen.module.css'

/** What a carer must know about the client before the visit begins. */
export const VisitInfo = observer(function VisitInfo({
  visit,
  client,
}: {
  visit: Visit
  /** Null on a phone that has never loaded the client: then only the visit's own information shows. */
  client: Client | null
}) {
  return (
    <>
      {client && <ClientInfo client={client} />}
      {isPropertyEnabled(EPropertyMobileShowVisitType) && (
        <div className={classes.row}>
          <strong>{t('form.schedule.visit type')}:</strong> {visit.getVisitTypeName()}
        </div>
      )}
      <div className={classes.row}>
        <strong>{t('form.schedule.description')}:</strong> {visit.getDescription() || '-'}
      </div>
    </>
  )
})

const ClientInfo = observer(function ClientInfo({ client }: { client: Client }) {
  const risks = client.getRisks()
  return (
    <>
      {risks.length > 0 && (
        <InfoRow icon={<IconAlertTriangleFilled size={22} className={classes.danger} />}>
          <RisksCollectionView collection={risks} compact />
        </InfoRow>
      )}
      <ClientBirthdayReminder client={client} />
      <ClientNoteContainer
        client={client}
        addNote={(note) => addNote(note, client)}
        dismissNote={(note) => dismissNote(note, client)}
      />
    </>
  )
})
