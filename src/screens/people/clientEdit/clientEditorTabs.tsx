import { inFinland } from '../../../common/properties'
import { t } from '../../../common/texts'
import { tidyIdentityCode } from '../../../common/validators'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import {
  accommodationTypes,
  allowanceStates,
  type ClientRecord,
  type NamedEntryRecord,
} from '../../../model/client/ClientRecord'
import type { FileView } from '../../../model/file/FileRecord'
import type { Form } from '../../../ui/form'
import { addressFields, placeField, type AddressPlace } from '../../../ui/form/address'
import { customFields, type Field, type Tab } from '../../../ui/form/editor'
import { genderOptions, teamOptions } from '../options'
import { ClientFiles } from './ClientFiles'
import { Conditions } from './Conditions'
import { Contacts } from './Contacts'
import { NamedEntries } from './NamedEntries'
import { PreferredCarers } from './PreferredCarers'
import { ServiceList } from './ServiceList'

type ClientField = Field<ClientRecord>

/** Choices from the settings. Removed ones can't be chosen any more. */
const optionsOf = (
  list: Iterable<{ id: number | null; getLocalizedName(): string; get(name: 'removed'): boolean }>,
) => [...list].map((one) => ({ id: one.id!, name: one.getLocalizedName(), isRemoved: one.get('removed') }))

const carerName = (id: unknown) => vl.nurseCollection?.findDistinctName(id as number) ?? '-'
const carerNames = (ids: unknown) => ((ids as number[] | null) ?? []).map(carerName).join(', ')

/** Everything of a client's record that can be edited. */
export function clientEditorTabs(form: Form<Client>, place: AddressPlace): Tab<ClientRecord>[] {
  const list = (
    path: 'allergies' | 'sensitivities' | 'injuries' | 'helptools' | 'equipments',
  ): ClientField => {
    const label = t(`people.client.${path}`)
    return {
      kind: 'own',
      path,
      label,
      show: (entries) =>
        (entries as NamedEntryRecord[]).map(({ nameFI, nameEN }) => nameFI || nameEN).join(', '),
      draw: () => (
        <NamedEntries label={label} value={form.get(path)} onChange={(entries) => form.set(path, entries)} />
      ),
    }
  }
  const services = (path: 'services' | 'healthServices', label: string): ClientField => ({
    kind: 'own',
    path,
    label,
    isWide: true,
    draw: () => (
      <ServiceList
        name="clientService"
        label={label}
        path={path}
        value={form.get(path) ?? []}
        onChange={(entries) => form.set(path, entries)}
      />
    ),
  })
  /** Files are separate records: they change no field of the client. */
  const files = (viewId: FileView): ClientField => ({
    kind: 'own',
    path: 'id',
    label: t('form.files.label'),
    isWide: true,
    draw: () => <ClientFiles client={form.record} viewId={viewId} />,
  })
  const allowance = (name: keyof ClientRecord['clientAllowance']): ClientField => ({
    kind: 'choice',
    path: `clientAllowance.${name}`,
    label: t(`people.client.${name}`),
    options: allowanceStates.map((id) => ({ id, name: t(`people.client.allowance.${id}`) })),
  })
  const settings = vl.settings()

  return [
    {
      name: 'general',
      label: t('people.client.tabs.general'),
      sections: [
        {
          fields: [
            { kind: 'text', path: 'lastname', label: t('form.lastname') },
            { kind: 'text', path: 'firstnames', label: t('form.firstnames') },
            { kind: 'choice', path: 'gender', label: t('form.gender'), options: genderOptions() },
            { kind: 'day', path: 'dateOfBirth', label: t('clients.date of birth') },
            {
              kind: 'text',
              path: 'healthCareId',
              label: t('clients.health care id'),
              tidy: tidyIdentityCode,
            },
            { kind: 'text', path: 'customId', label: t('clients.custom id') },
          ],
        },
        {
          title: t('people.client.how to reach'),
          fields: [
            { kind: 'text', path: 'phone', label: t('form.phone') },
            { kind: 'text', path: 'phone2', label: t('people.client.second phone') },
            { kind: 'text', path: 'email', label: t('form.email') },
          ],
        },
        {
          title: t('people.service'),
          fields: [
            {
              kind: 'day',
              path: 'clientServiceInformation.serviceStartDate',
              label: t('people.client.service starts'),
            },
            {
              kind: 'day',
              path: 'clientServiceInformation.serviceEndDate',
              label: t('people.client.service ends'),
            },
            {
              kind: 'several',
              path: 'teamsForClient',
              label: t('people.client.teams'),
              options: teamOptions(),
              ifNone: t('people.client.without a team'),
            },
            {
              kind: 'reference',
              path: 'clientServiceInformation.defaultVisitType',
              label: t('form.schedule.visit type'),
              options: optionsOf(settings.visitTypes),
            },
            {
              kind: 'reference',
              path: 'clientServiceInformation.serviceForm',
              label: t('form.schedule.invoice contact'),
              options: optionsOf(settings.formsOfService),
            },
            ...customFields<ClientRecord>('clientCustom1Model'),
          ],
        },
        { fields: [files('ClientViewService')] },
      ],
    },
    {
      name: 'address',
      label: t('people.client.tabs.address'),
      sections: [
        {
          fields: [
            ...addressFields<ClientRecord>('clientAddress'),
            {
              kind: 'lines',
              path: 'clientAddress.accessToHome',
              label: t('form.accessToHome'),
              isWide: true,
            },
            placeField<ClientRecord>(place),
          ],
        },
      ],
    },
    {
      name: 'health',
      label: t('people.client.tabs.health'),
      sections: [
        {
          fields: [
            {
              kind: 'number',
              path: 'clientHealthInformation.weight',
              label: t('people.client.weight'),
              unit: 'kg',
              decimals: 1,
            },
            {
              kind: 'text',
              path: 'clientHealthInformation.medicineDrugStore',
              label: t('people.client.pharmacy'),
            },
            {
              kind: 'text',
              path: 'clientHealthInformation.medicineRepetitionContact',
              label: t('people.client.refill contact'),
            },
            {
              kind: 'text',
              path: 'clientHealthInformation.healthcareRegion',
              label: t('form.healthcareRegion'),
            },
            { kind: 'number', path: 'ravaIndex', label: 'RAVA', decimals: 2 },
            { kind: 'number', path: 'mmse', label: 'MMSE' },
            {
              kind: 'tick',
              path: 'clientHealthInformation.resuscitationProhibition',
              label: t('clients.clientHealthInformation.resuscitationProhibition'),
              isWide: true,
            },
          ],
        },
        {
          fields: [
            list('allergies'),
            list('sensitivities'),
            list('injuries'),
            list('helptools'),
            list('equipments'),
          ],
        },
        {
          fields: [
            {
              kind: 'lines',
              path: 'clientHealthInformation.rehabilitationPlan',
              label: t('people.client.rehabilitationPlan'),
              isWide: true,
            },
            {
              kind: 'lines',
              path: 'clientHealthInformation.targets',
              label: t('people.client.targets'),
              isWide: true,
            },
          ],
        },
        { fields: [files('ClientViewHealth')] },
      ],
    },
    {
      name: 'conditions',
      label: t('people.client.tabs.conditions'),
      sections: [
        {
          fields: [
            {
              kind: 'own',
              path: 'conditions',
              label: t('people.client.tabs.conditions'),
              isWide: true,
              draw: () => (
                <Conditions
                  value={form.get('conditions') ?? []}
                  onChange={(conditions) => form.set('conditions', conditions)}
                />
              ),
            },
          ],
        },
      ],
    },
    {
      name: 'services',
      label: t('people.client.tabs.services'),
      sections: [
        {
          fields: [
            services('services', t('people.client.agreed services')),
            services('healthServices', t('people.client.health services')),
          ],
        },
        {
          fields: [
            {
              kind: 'lines',
              path: 'clientServiceInformation.referral',
              label: t('people.client.referral'),
              isWide: true,
            },
            {
              kind: 'text',
              path: 'clientServiceInformation.referralBy',
              label: t('people.client.referralBy'),
            },
            {
              kind: 'text',
              path: 'clientServiceInformation.invoiceAddress',
              label: t('people.client.invoiceAddress'),
            },
          ],
        },
      ],
    },
    {
      name: 'home',
      label: t('people.client.tabs.home'),
      sections: [
        {
          fields: [
            {
              kind: 'choice',
              path: 'clientAccommodation.type',
              label: t('people.client.accommodation type'),
              options: accommodationTypes.map((id) => ({ id, name: t(`clients.accommodation.type.${id}`) })),
              isOptional: true,
            },
            { kind: 'tick', path: 'clientAccommodation.livingAlone', label: t('people.client.livingAlone') },
            {
              kind: 'lines',
              path: 'clientAccommodation.notes',
              label: t('people.client.notes'),
              isWide: true,
            },
            {
              kind: 'lines',
              path: 'clientServiceInformation.contributionByInformalCarers',
              label: t('people.client.informalCarers'),
              isWide: true,
            },
          ],
        },
      ],
    },
    {
      name: 'personal',
      label: t('people.client.tabs.personal'),
      sections: [
        {
          fields: [
            !inFinland() && { kind: 'text', path: 'ssnumber', label: t('people.client.ssnumber') },
            { kind: 'text', path: 'religion', label: t('people.client.religion') },
            {
              kind: 'text',
              path: 'clientPersonalInformation.workHistory',
              label: t('clients.personal.workHistory'),
            },
          ],
        },
        {
          fields: [
            {
              kind: 'lines',
              path: 'clientPersonalInformation.hobbies',
              label: t('clients.personal.hobbies'),
            },
            {
              kind: 'lines',
              path: 'clientPersonalInformation.contacts',
              label: t('clients.personal.contacts'),
            },
            { kind: 'lines', path: 'clientPersonalInformation.groups', label: t('clients.personal.groups') },
            {
              kind: 'lines',
              path: 'clientPersonalInformation.interests',
              label: t('clients.personal.interests'),
            },
            { kind: 'lines', path: 'additionalInfo', label: t('clients.general notes') },
            { kind: 'lines', path: 'otherSieves', label: t('people.client.other notes') },
          ],
        },
      ],
    },
    {
      name: 'allowances',
      label: t('people.client.tabs.allowances'),
      sections: [
        {
          fields: [
            allowance('pensionerCareAllowance'),
            allowance('pensionerHousingAllowance'),
            allowance('generalHousingAllowance'),
            allowance('travelExpense'),
          ],
        },
      ],
    },
    {
      name: 'contacts',
      label: t('people.client.tabs.contacts'),
      sections: [
        {
          fields: [
            {
              kind: 'own',
              path: 'contacts',
              label: t('people.client.tabs.contacts'),
              isWide: true,
              draw: () => <Contacts client={form.record} />,
            },
          ],
        },
      ],
    },
    {
      name: 'carers',
      label: t('people.client.tabs.carers'),
      sections: [
        {
          fields: [
            {
              kind: 'own',
              path: 'nurses',
              label: t('people.client.preferred carers'),
              isWide: true,
              show: carerNames,
              draw: () => (
                <PreferredCarers
                  value={form.get('nurses') ?? []}
                  unwanted={form.get('unwantedNurses') ?? []}
                  onChange={(ids) => form.set('nurses', ids)}
                />
              ),
            },
            {
              kind: 'several',
              path: 'unwantedNurses',
              label: t('people.client.unwanted carers'),
              options: (vl.nurseCollection?.models ?? []).map((carer) => ({
                id: carer.id!,
                name: carerName(carer.id),
                isRemoved: !carer.isEnabled() || (form.get('nurses') ?? []).includes(carer.id!),
              })),
            },
            {
              kind: 'choice',
              path: 'clientServiceInformation.preferredCarerGender',
              label: t('people.client.preferredCarerGender'),
              options: [{ id: 'BOTH', name: t('people.client.any gender') }, ...genderOptions().slice(0, 2)],
            },
          ],
        },
      ],
    },
  ]
}
