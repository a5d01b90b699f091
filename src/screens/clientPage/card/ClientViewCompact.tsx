import { ActionIcon, Anchor } from '@mantine/core'
import { IconChevronDown, IconChevronUp, IconMail, IconPhone } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { now } from '../../../common/clock'
import { compareTexts } from '../../../common/compareTexts'
import { getDayAsUTC } from '../../../common/dates'
import { t, type TextKey } from '../../../common/texts'
import { userRoleContact } from '../../../common/signedIn'
import { vl } from '../../../common/vl'
import { AddNote } from '../../../model/client/AddNote'
import type { Client } from '../../../model/client/Client'
import type { ContactRecord } from '../../../model/client/ClientRecord'
import { DismissNote } from '../../../model/client/DismissNote'
import type { Note } from '../../../model/client/Note'
import { isInUse } from '../../../model/medicine/isInUse'
import { getFullName } from '../../../common/names'
import { Loadable } from '../../../ui/Loadable'
import { useShared } from '../../../ui/useShared'
import { CompactCareplan, useCareplan } from '../../careplan'
import { ClientNoteContainer } from '../../client'
import { PersonHead } from './PersonHead'
import classes from './card.module.css'

interface ClientViewCompactProps {
  client: Client
  /** Beside the administration record, which has the medicines: shows allergies and pharmacy instead. */
  besideAdministration?: boolean
}

/** A summary of the client, beside the tabs. */
export const ClientViewCompact = observer(function ClientViewCompact({
  client,
  besideAdministration = false,
}: ClientViewCompactProps) {
  const health = client.get('clientHealthInformation')
  const [isUnfolded, unfold] = useState(false)
  // Contacts read this on a phone and want to see the diary below.
  const isFolded = userRoleContact() && !isUnfolded
  const Chevron = isFolded ? IconChevronDown : IconChevronUp
  return (
    <div className={classes.summary} data-folded={isFolded || undefined}>
      <PersonHead client={client}>
        {userRoleContact() && (
          <ActionIcon
            className={classes.fold}
            size={44}
            aria-label={t(isFolded ? 'functions.show list' : 'functions.hide list')}
            aria-expanded={!isFolded}
            onClick={() => unfold(isFolded)}
          >
            <Chevron size={20} />
          </ActionIcon>
        )}
      </PersonHead>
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
      <CareplanSection clientId={client.id!} />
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
          <ActiveMedicines client={client} />
        </Section>
      )}
    </div>
  )
})

const addNote = (note: Note) => new AddNote(note.toJSON()).save()

/** If a colleague was quicker, the note keeps that colleague as the one who dismissed it. */
async function dismiss(client: Client, note: Note) {
  const dismissed = await new DismissNote(note.toJSON()).save()
  client.changeNotes((notes) => notes.add(dismissed.toJSON(), { merge: true }))
}

interface SectionProps {
  label: TextKey
  /** The address that the heading links to. */
  to?: string
  children: ReactNode
}

/** A heading with its content, or "-" if there is none. */
const Section = observer(function Section({ label, to, children }: SectionProps) {
  const isEmpty = children == null || children === '' || (Array.isArray(children) && !children.length)
  return (
    <section className={classes.section}>
      <h2 className={classes.label}>{to ? <Anchor href={to}>{t(label)}</Anchor> : t(label)}</h2>
      {isEmpty ? '-' : children}
    </section>
  )
})

/** Contacts have no care plan tab, so they get the plan as it is printed. */
const CareplanSection = observer(function CareplanSection({ clientId }: { clientId: number }) {
  const plan = useCareplan(clientId)
  const id = userRoleContact() ? plan.data?.id : null
  return (
    <Section label="clients.health.careplan" to={id ? `#print/careplan/${id}/false` : undefined}>
      <CompactCareplan plan={plan} />
    </Section>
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
  if (!client.services.length) return '-'
  return (
    <Loadable of={catalogue} loading={null}>
      {() =>
        client.services.map((entry) => (
          <Line key={entry.getServiceId()} name={entry.getLocalizedName()} more={entry.get('description')} />
        ))
      }
    </Loadable>
  )
})

const ContactLines = observer(function ContactLines({ contact }: { contact: ContactRecord }) {
  const { phoneHome, phoneMobile, phoneWork } = contact.phonenumbers ?? {}
  const numbers = [phoneHome, phoneMobile, phoneWork].filter(Boolean)
  const name = getFullName(contact.firstnames, contact.lastname)
  const isOwn = userRoleContact() && contact.id === vl.user.id
  return (
    <div className={classes.contact}>
      <Line
        name={isOwn ? <Anchor href={`#people/users/contact/${contact.id}`}>{name}</Anchor> : name}
        more={t(`contacts.${contact.type}`)}
      />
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

/** The medicines that the client takes now. */
const ActiveMedicines = observer(function ActiveMedicines({ client }: { client: Client }) {
  const today = getDayAsUTC(now())
  const active = (client.get('medicines') ?? []).filter((medicine) => isInUse(medicine, today))
  if (!active.length) return '-'
  return active
    .toSorted((one, other) => compareTexts(one.name ?? '', other.name ?? ''))
    .map(({ id, name, strength }) => (
      <div key={id}>
        <strong>{name}</strong> {strength && `(${strength})`}
      </div>
    ))
})
