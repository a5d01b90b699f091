import { Anchor, Button } from '@mantine/core'
import { IconAlertTriangleFilled, IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { getDateString } from '../../../common/dates'
import { ImportantFieldValidator } from '../../../common/ImportantFieldValidator'
import { inFinland } from '../../../common/properties'
import { EPropertyImportantClientFields } from '../../../common/propertyNames'
import { userRoleContact } from '../../../common/signedIn'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import { PersonAvatar } from '../../../ui/PersonAvatar'
import { useShared } from '../../../ui/useShared'
import { ClientBirthdayReminder } from '../../client'
import classes from './card.module.css'

interface PersonHeadProps {
  client: Client
  /** Shown beside the name. */
  children?: ReactNode
}

/** The client's name, picture and contact details. */
export const PersonHead = observer(function PersonHead({ client, children }: PersonHeadProps) {
  useShared('teamCollection')
  const team = vl.teamCollection?.get(client.getTeamsForClient()[0])
  const dateOfBirth = client.getDateOfBirth()
  const gender = client.get('gender')
  const { addressRoad, address2, addressPostOffice, addressPostalCode, state } = client.get('clientAddress')
  const phone = client.get('phone')
  const email = client.get('email')
  return (
    <>
      <div className={classes.head}>
        <PersonAvatar kind="clients" person={client.attributes} size={64} className="doNotPrint" />
        <div>
          <h1 className={classes.name}>{client.getFullName()}</h1>
          {team && (
            <div className={classes.team}>
              <span className={classes.dot} style={{ background: team.getColor() }} />
              {team.getName()}
            </div>
          )}
        </div>
        {children}
      </div>
      <div className={classes.facts}>
        {!userRoleContact() && <EditButton client={client} />}
        <div>
          {dateOfBirth == null ? '-' : getDateString(dateOfBirth)} |{' '}
          {gender ? t(`form.genders.${gender}`) : '-'}
        </div>
        <div>
          {t('clients.health care id')}:{' '}
          <span className={classes.identity}>{client.get('healthCareId') || '-'}</span>
        </div>
        {phone && (
          <div>
            <Anchor href={`tel:${phone}`}>{phone}</Anchor>
          </div>
        )}
        {email && (
          <div>
            <Anchor href={`mailto:${email}`}>{email}</Anchor>
          </div>
        )}
        <div>{addressRoad}</div>
        {!inFinland() && <div>{address2}</div>}
        <div>
          {addressPostOffice} {addressPostalCode}
        </div>
        {!inFinland() && <div>{state}</div>}
      </div>
      <div className={classes.birthday}>
        <ClientBirthdayReminder client={client} />
      </div>
    </>
  )
})

const EditButton = observer(function EditButton({ client }: { client: Client }) {
  const isIncomplete = ImportantFieldValidator.hasEmptyImportantFields(client, EPropertyImportantClientFields)
  return (
    <Button
      component="a"
      href={`#people/clients/${client.id}/view`}
      variant="default"
      size="xs"
      className={`${classes.edit} doNotPrint`}
      leftSection={<IconPencil size={16} />}
      rightSection={
        isIncomplete && (
          <IconAlertTriangleFilled
            size={18}
            className={classes.incomplete}
            aria-label={t('validation.important field empty')}
          />
        )
      }
    >
      {t('functions.edit')}
    </Button>
  )
})
