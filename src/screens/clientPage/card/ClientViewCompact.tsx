import { Anchor } from '@mantine/core'
import { IconMail, IconPhone } from '@tabler/icons-react'
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, type ReactNode } from 'react'
import { t, type TextKey } from '../../../common/texts'
import { userRoleContact } from '../../../common/signedIn'
import { AddNote } from '../../../model/client/AddNote'
import type { Client } from '../../../model/client/Client'
import type { ContactRecord } from '../../../model/client/ClientRecord'
import { DismissNote } from '../../../model/client/DismissNote'
import type { Note } from '../../../model/client/Note'
import { MedicineCollection } from '../../../model/medicine/Medicine'
import { getFullName } from '../../../common/names'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { CompactCareplan } from '../../careplan'
import { ClientNoteContainer } from '../../client'
import { PersonHead } from './PersonHead'
import classes from './card.module.css'

interface ClientViewCompactProps {
  client: Client
  /** Beside the administration record: allergies and pharmacy in place of the medicines, which stand there. */
  besideAdministration?: boolean
}

/** The client in short, beside the tabs. */
export const ClientViewCompact = observer(function ClientViewCompact({
  client,
  besideAdministration = false,
}: ClientViewCompactProps) {
  const health = client.get('clientHealthInformation')
  return (
    <>
      <PersonHead client={client} />
      {besideAdministration && (
        <div className={classes.pair}>
          <Section label="clients.allergies">
            {client
              .getCollectionBasedOnId('allergies')
              .map((allergy) => allergy.getLocalizedName())
              .join(', ')}
          </Section>
          <Section label="clients.clientHealthInformation.medicineDrugStore">
            {health.medicineDrugStore}
          </Section>
        </div>
      )}
      {!userRoleContact() && (
        <div className={classes.notes}>
          <ClientNoteContainer
            client={client}
            addNote={addNote}
            dismissNote={(note) => dismiss(client, note)}
          />
        </div>
      )}
      <div className={classes.pair}>
        <Section label="form.healthcareRegion">{health.healthcareRegion}</Section>
        <Section label="clients.custom id">{client.getCustomId()}</Section>
      </div>
      <Section label="clients.health.careplan">
        <CompactCareplan client={client} />
      </Section>
      <Section label="clients.services.label">
        <Services client={client} />
      </Section>
      <Section label="contacts.contacts">
        {client.get('contacts').map((contact) => (
          <ContactLines key={contact.id} contact={contact} />
        ))}
      </Section>
      {!besideAdministration && (
        <Section label="clients.medicines.medicines">
          <ActiveMedicines key={client.id} client={client} />
        </Section>
      )}
    </>
  )
})

const addNote = (note: Note) => new AddNote(note.toJSON()).save()

/** The colleague who was quicker stays the one who dismissed it. */
async function dismiss(client: Client, note: Note) {
  const dismissed = await new DismissNote(note.toJSON()).save()
  client.changeNotes((notes) => notes.add(dismissed.toJSON(), { merge: true }))
}

/** One thing that is known, below its heading; an empty one shows as "-". */
const Section = observer(function Section({ label, children }: { label: TextKey; children: ReactNode }) {
  const isEmpty = children == null || children === '' || (Array.isArray(children) && !children.length)
  return (
    <section className={classes.section}>
      <h3 className={classes.label}>{t(label)}</h3>
      {isEmpty ? '-' : children}
    </section>
  )
})

/** "Moving (walking frame)" */
const Line = ({ name, more }: { name: ReactNode; more?: string | null }) => (
  <div>
    <strong>{name}</strong>
    {more && ` (${more})`}
  </div>
)

const Services = observer(function Services({ client }: { client: Client }) {
  const catalogue = useShared('serviceCollection')
  if (!catalogue.data) return catalogue.error ? '-' : null
  if (!client.services.length) return '-'
  return client.services.map((entry) => (
    <Line key={entry.getServiceId()} name={entry.getLocalizedName()} more={entry.get('description')} />
  ))
})

const ContactLines = observer(function ContactLines({ contact }: { contact: ContactRecord }) {
  const { phoneHome, phoneMobile, phoneWork } = contact.phonenumbers
  const numbers = [phoneHome, phoneMobile, phoneWork].filter(Boolean)
  return (
    <div className={classes.contact}>
      <Line name={getFullName(contact.firstnames, contact.lastname)} more={t(`contacts.${contact.type}`)} />
      {contact.email && (
        <Anchor href={`mailto:${contact.email}`}>
          <IconMail size={16} aria-hidden /> {contact.email}
        </Anchor>
      )}
      {numbers.map((number) => (
        <Anchor key={number} href={`tel:${number}`}>
          <IconPhone size={16} aria-hidden /> {number}
        </Anchor>
      ))}
    </div>
  )
})

/** What the client takes now. */
const ActiveMedicines = observer(function ActiveMedicines({ client }: { client: Client }) {
  const { data, error, reload } = useLoaded(client.id!, () =>
    new MedicineCollection({ clientId: client.id! }).fetch(),
  )
  // The tab of the medicines has saved one.
  useEffect(() => reaction(() => client.get('medicines'), reload), [client, reload])
  if (error !== undefined) return t('clients.medicines.fetch failed')
  if (!data) return null
  const active = data.filter((medicine) => medicine.isInUse())
  if (!active.length) return '-'
  return active.map((medicine) => (
    <div key={medicine.id}>
      <strong>{medicine.getName()}</strong> ({medicine.getStrength()})
    </div>
  ))
})
