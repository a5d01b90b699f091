import { observer } from 'mobx-react-lite'
import { getDateString } from '../../common/dates'
import { localizedName } from '../../common/localizedName'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { CustomAddressCollection, NamedAddress } from '../../model/address/CustomAddressCollection'
import { placeLine } from '../../model/address/addressLine'
import { FormOfService } from '../../model/settings/FormOfService'
import {
  MedicationAdministrationCode,
  MedicationAdministrationCodesCollection,
} from '../../model/settings/medicationCodes'
import { PublicHolidays, PublicHolidaysCollection } from '../../model/settings/PublicHolidays'
import { readSettings } from '../../model/settings/storedSettings'
import type { SharedList } from '../../model/sharedData'
import { Certification } from '../../model/user/Certification'
import { ComplianceCollection } from '../../model/user/ComplianceCollection'
import { addressFields, placeField } from '../../ui/form/address'
import { Catalogue } from './Catalogue'
import { removeInvoiceContact, saveInvoiceContact } from './invoiceContacts'

/** Has other screens reload the list when they next need it. */
const outdate = (name: SharedList) => () => vl[name]?.markFetchingRequired()

export const needsText = (path: string, text: string | null | undefined): Record<string, string> =>
  text?.trim() ? {} : { [path]: t('validation.enter a value') }

export const needsName = ({ attributes }: { attributes: { nameEN: string | null; nameFI: string | null } }) =>
  needsText('nameEN', attributes.nameEN || attributes.nameFI)

export const nameFields = () =>
  [
    { kind: 'text', path: 'nameEN', label: t('settings.name in English'), maxLength: 200 },
    { kind: 'text', path: 'nameFI', label: t('settings.name in Finnish'), maxLength: 200 },
  ] as const

export const InvoiceContacts = observer(function InvoiceContacts() {
  return (
    <Catalogue<FormOfService>
      name="invoice contacts"
      load={async () => (await readSettings()).activeFormsOfService}
      make={() => new FormOfService({ identifier: '', nameEN: '', nameFI: '', removed: false })}
      save={saveInvoiceContact}
      remove={removeInvoiceContact}
      columns={[
        { name: 'name', label: t('settings.name'), value: (contact) => contact.getLocalizedName() },
        {
          name: 'identifier',
          label: t('settings.identifier'),
          value: (contact) => contact.get('identifier'),
        },
      ]}
      fields={() => [
        ...nameFields(),
        { kind: 'text', path: 'identifier', label: t('settings.identifier'), maxLength: 100 },
      ]}
      checks={needsName}
      nameOf={(contact) => contact.getLocalizedName()}
      add={t('settings.invoice contacts.add')}
      edit={t('settings.invoice contacts.edit')}
      empty={t('settings.invoice contacts.none')}
    />
  )
})

export const Certifications = observer(function Certifications() {
  return (
    <Catalogue<Certification>
      name="certifications"
      load={async () => (await new ComplianceCollection().fetch()).filter((one) => !one.isDeleted())}
      make={() => new Certification()}
      columns={[{ name: 'name', label: t('settings.name'), value: (one) => one.getName() }]}
      fields={() => [{ kind: 'text', path: 'name', label: t('settings.name'), isWide: true, maxLength: 200 }]}
      checks={(one) => needsText('name', one.getName())}
      nameOf={(one) => one.getName() ?? ''}
      add={t('settings.certifications.add')}
      edit={t('settings.certifications.edit')}
      empty={t('settings.certifications.none')}
      onChanged={outdate('compliancesCollection')}
    />
  )
})

/** Updates the copy from the sign-in, with which the page starts after a reload. */
async function keepHolidays() {
  const holidays = await new PublicHolidaysCollection().fetch()
  localStorage.setItem('publicHolidays', JSON.stringify(holidays.toJSON()))
  vl.holidayCollection?.set(holidays.toJSON(), { fromBackend: true })
}

export const Holidays = observer(function Holidays() {
  return (
    <Catalogue<PublicHolidays>
      name="holidays"
      load={async () => (await new PublicHolidaysCollection().fetch()).models}
      make={() => new PublicHolidays({ description: '' })}
      columns={[
        {
          name: 'date',
          label: t('settings.holidays.date'),
          value: (holiday) => holiday.get('date'),
          show: (holiday) => getDateString(holiday.get('date')),
          width: '30%',
        },
        { name: 'name', label: t('settings.name'), value: (holiday) => holiday.get('description') },
      ]}
      fields={() => [
        { kind: 'day', path: 'date', label: t('settings.holidays.date') },
        { kind: 'text', path: 'description', label: t('settings.name'), maxLength: 200 },
      ]}
      checks={({ attributes: { date, description } }) => ({
        ...needsText('date', date ? String(date) : null),
        ...needsText('description', description),
      })}
      // A holiday has the same name every year.
      nameOf={(holiday) => `${holiday.get('description')}, ${getDateString(holiday.get('date'))}`}
      add={t('settings.holidays.add')}
      edit={t('settings.holidays.edit')}
      empty={t('settings.holidays.none')}
      deleteInfo={t('settings.holidays.delete info')}
      onChanged={keepHolidays}
    />
  )
})

const PlaceList = observer(function PlaceList({ mode }: { mode: 'visit' | 'carer' }) {
  const isForVisits = mode === 'visit'
  return (
    <Catalogue<NamedAddress>
      name={mode}
      title={t(isForVisits ? 'settings.places.of visits' : 'settings.places.of carers')}
      load={async () => (await new CustomAddressCollection({ mode }).fetch()).models}
      make={() => {
        const place = new NamedAddress({ nameEN: '', nameFI: '', addressRoad: '', latitude: 0, longitude: 0 })
        // The collection knows where to save it.
        place.collection = new CustomAddressCollection({ mode })
        return place
      }}
      columns={[
        {
          name: 'name',
          label: t('settings.name'),
          value: (place) => localizedName(place.get('nameFI'), place.get('nameEN')),
          width: '40%',
        },
        { name: 'address', label: t('general.address'), value: (place) => placeLine(place.attributes) },
      ]}
      fields={(_form, place) => [
        ...nameFields(),
        ...addressFields<NamedAddress['attributes']>(''),
        placeField(place),
      ]}
      checks={needsName}
      nameOf={(place) => localizedName(place.get('nameFI'), place.get('nameEN')) ?? ''}
      add={t('settings.places.add')}
      edit={t('settings.places.edit')}
      empty={t('settings.places.none')}
      width={720}
      onChanged={outdate(
        isForVisits ? 'customVisitLocationCollection' : 'customCarerDayStartLocationCollection',
      )}
    />
  )
})

export const Places = observer(function Places() {
  return (
    <>
      <PlaceList mode="visit" />
      <PlaceList mode="carer" />
    </>
  )
})

export const ReasonCodes = observer(function ReasonCodes() {
  return (
    <Catalogue<MedicationAdministrationCode>
      name="reason codes"
      load={async () => (await new MedicationAdministrationCodesCollection().fetch()).models}
      make={() => new MedicationAdministrationCode({ code: '' })}
      columns={[
        { name: 'code', label: t('general.code'), value: (reason) => reason.getCode(), width: '20%' },
        {
          name: 'description',
          label: t('settings.reason codes.reason'),
          value: (reason) => reason.getDescription(),
        },
      ]}
      fields={() => [
        { kind: 'text', path: 'code', label: t('general.code'), maxLength: 20 },
        { kind: 'text', path: 'description', label: t('settings.reason codes.reason'), maxLength: 200 },
      ]}
      checks={(reason) => ({
        ...needsText('code', reason.getCode()),
        ...needsText('description', reason.getDescription()),
      })}
      nameOf={(reason) => reason.getDescription()}
      add={t('settings.reason codes.add')}
      edit={t('settings.reason codes.edit')}
      empty={t('settings.reason codes.none')}
      onChanged={outdate('medicationAdministrationCodesCollection')}
    />
  )
})
