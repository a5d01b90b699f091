import { IconAlertTriangleFilled, IconKey, IconMail, IconMapPin, IconPhone } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, type ReactNode } from 'react'
import { getDateString } from '../../common/dates'
import { t, type TextKey } from '../../common/texts'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import type { Client } from '../../model/client/Client'
import type { HideablePart } from '../../model/client/hideableParts'
import { Contact } from '../../model/user/Contact'
import { getServices } from '../../offline/ServiceFactory'
import { Detail, Details } from '../../ui/Details'
import { useLoaded } from '../../ui/useLoaded'
import { telephoneLink } from '../day'
import { getHiddenFields } from './hiddenFields'
import classes from './ClientViewMobileInfoTab.module.css'
import sections from './sections.module.css'

/**
 * The client's basic data: first what carers need at the door, then what can cause harm, then whom to call, then the
 * rest. It comes from the client's record, so it works without network.
 */
export const ClientViewMobileInfoTab = observer(function ClientViewMobileInfoTab({
  client,
}: {
  client: Client
}) {
  const clientId = client.id
  useEffect(() => {
    AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_PATIENT_INFORMATION)
  }, [clientId])
  const hidden = getHiddenFields()
  return (
    <>
      <AtTheDoor client={client} />
      <Dangers client={client} />
      {!hidden.has('contacts') && <Contacts client={client} />}
      <Person client={client} />
    </>
  )
})

const AtTheDoor = observer(function AtTheDoor({ client }: { client: Client }) {
  return (
    <section className={sections.section}>
      <div className={classes.place}>
        <IconKey size={26} aria-hidden />
        <div>
          <div className={sections.label}>{t('form.accessToHome')}</div>
          <strong className={classes.access}>{client.getAccessToHome() || '-'}</strong>
        </div>
      </div>
      <div className={classes.place}>
        <IconMapPin size={26} aria-hidden />
        <div>
          <div className={sections.label}>{t('form.addressRoad')}</div>
          {client.getFullLocalizedAddress() || '-'}
        </div>
      </div>
      <div className={classes.phones}>
        {(['phone', 'phone2'] as const).map((field, index) => (
          <div key={field}>
            <div className={sections.label}>{t(index ? 'form.phone2' : 'form.phone1')}</div>
            {client.get(field) ? <PhoneLink number={client.get(field)} /> : '-'}
          </div>
        ))}
      </div>
    </section>
  )
})

const Dangers = observer(function Dangers({ client }: { client: Client }) {
  const hidden = getHiddenFields()
  const isProhibited = client.get('clientHealthInformation')?.resuscitationProhibition
  const conditions = client.get('conditions') ?? []
  return (
    <section className={sections.section}>
      {!hidden.has('resuscitationProhibition') && (
        <h3 className={`${sections.heading} ${classes.prohibition}`}>
          {isProhibited && <IconAlertTriangleFilled size={26} className={sections.danger} aria-hidden />}
          {t('clients.clientHealthInformation.resuscitationProhibition')}:{' '}
          {t(isProhibited ? 'general.yes' : 'general.no')}
        </h3>
      )}
      <Details>
        {!hidden.has('conditions') && (
          <Detail label="clients.health.careplan">
            {conditions.length
              ? conditions.map(({ name, description }, index) => (
                  <NameAndWords key={index} name={name} words={description} />
                ))
              : null}
          </Detail>
        )}
        <Detail label="clients.general notes">{client.get('additionalInfo')}</Detail>
      </Details>
    </section>
  )
})

const NameAndWords = ({ name, words }: { name?: string | null; words: string | null }) => (
  <div>
    <strong>{name}</strong> {words && `(${words})`}
  </div>
)

const Contacts = observer(function Contacts({ client }: { client: Client }) {
  const contacts = (client.get('contacts') ?? []).map((entry) => new Contact(entry))
  return (
    <section className={sections.section}>
      <h3 className={classes.title}>{t('contacts.contacts')}</h3>
      {!contacts.length && '-'}
      {contacts.map((contact, index) => {
        const { phoneHome, phoneMobile, phoneWork } = contact.get('phonenumbers') ?? {}
        const email = contact.get('email')
        return (
          <div key={contact.id ?? index} className={classes.contact}>
            <div className={classes.who}>
              <strong>{contact.getFullName()}</strong> <span>({contact.getLocalizedType()})</span>
            </div>
            <div className={classes.ways}>
              {email && <MailLink address={email} />}
              {[phoneHome, phoneMobile, phoneWork].map(
                (number, place) => number && <PhoneLink key={place} number={number} />,
              )}
            </div>
          </div>
        )
      })}
    </section>
  )
})

const Person = observer(function Person({ client }: { client: Client }) {
  const hidden = getHiddenFields()
  const dateOfBirth = client.getDateOfBirth()
  const gender = client.get('gender')
  const type = client.get('clientAccommodation')?.type
  const personal = client.get('clientPersonalInformation')
  const health = client.get('clientHealthInformation')
  const rows: { label: TextKey; value: ReactNode; id?: HideablePart }[] = [
    { label: 'form.name', value: client.getFullName() },
    { label: 'clients.date of birth', value: dateOfBirth == null ? null : getDateString(dateOfBirth) },
    { label: 'form.gender', value: gender && t(`form.genders.${gender}`) },
    { label: 'form.email', value: client.get('email') },
    {
      label: 'clients.accommodation.type.label',
      value: type && t(`clients.accommodation.type.${type}`),
      id: 'accommodationType',
    },
    { label: 'clients.health care id', value: client.get('healthCareId') },
    { label: 'form.healthcareRegion', value: health?.healthcareRegion },
    { label: 'clients.custom id', value: client.getCustomId() },
    { label: 'clients.personal.hobbies', value: personal?.hobbies, id: 'personalHobbies' },
    { label: 'clients.personal.contacts', value: personal?.contacts, id: 'personalContacts' },
    { label: 'clients.personal.groups', value: personal?.groups, id: 'personalGroups' },
    { label: 'clients.personal.workHistory', value: personal?.workHistory, id: 'personalWorkHistory' },
    { label: 'clients.personal.interests', value: personal?.interests, id: 'interests' },
    { label: 'clients.services.label', value: <Services client={client} />, id: 'services' },
  ]
  return (
    <section className={sections.section}>
      <Details>
        {rows
          .filter(({ id }) => !id || !hidden.has(id))
          .map(({ label, value }) => (
            <Detail key={label} label={label}>
              {value}
            </Detail>
          ))}
      </Details>
    </section>
  )
})

/** The extra services, named as in the organisation's catalogue. */
const Services = observer(function Services({ client }: { client: Client }) {
  const entries = client.get('services') ?? []
  const catalogue = useLoaded('services', getServices)
  if (!entries.length) return '-'
  if (catalogue.error) return t('general.could not fetch data')
  if (!catalogue.data) return t('general.loading')
  return entries.map(({ clientService, description }, index) => (
    <NameAndWords
      key={index}
      name={catalogue.data!.get(clientService.service)?.getLocalizedName()}
      words={description}
    />
  ))
})

const PhoneLink = ({ number }: { number: string }) => (
  <a className={classes.link} href={telephoneLink(number)}>
    <IconPhone aria-hidden /> <span>{number}</span>
  </a>
)

const MailLink = ({ address }: { address: string }) => (
  <a className={classes.link} href={`mailto:${encodeURIComponent(address).replaceAll('%40', '@')}`}>
    <IconMail aria-hidden /> <span>{address}</span>
  </a>
)
