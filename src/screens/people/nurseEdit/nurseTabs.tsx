import { t } from '../../../common/texts'
import { tidyIdentityCode } from '../../../common/validators'
import type { NamedAddressRecord } from '../../../model/address/AddressRecord'
import type { Nurse } from '../../../model/user/Nurse'
import { travelMethods, type CarerRecord } from '../../../model/user/UserRecord'
import type { Form } from '../../../ui/form'
import { addressFields, placeField, type AddressPlace } from '../../../ui/form/address'
import { customFields, type Tab } from '../../../ui/form/editor'
import { TagsField } from '../../../ui/TagsField'
import { genderOptions, teamOptions } from '../options'
import { phoneFields } from '../phoneFields'
import { Certifications } from './Certifications'
import { StartPlace } from './StartPlace'

/** Everything of a carer's record that the office edits. */
export function nurseTabs(form: Form<Nurse>, place: AddressPlace): Tab<CarerRecord>[] {
  /** A tick stays in sight while it is set, so that it can be taken back after the PIN was. */
  const maySend = (path: 'sendSMS' | 'sendEmail') => Boolean(form.get('password') || form.get(path))
  const specialities = form.get('specialties') ?? []
  return [
    {
      name: 'general',
      label: t('people.carer.tabs.general'),
      sections: [
        {
          fields: [
            { kind: 'text', path: 'lastname', label: t('form.lastname') },
            { kind: 'text', path: 'firstnames', label: t('form.firstnames') },
            { kind: 'choice', path: 'gender', label: t('form.gender'), options: genderOptions() },
            { kind: 'day', path: 'dateOfBirth', label: t('clients.date of birth') },
            { kind: 'text', path: 'personalID', label: t('people.carer.personalID'), tidy: tidyIdentityCode },
            { kind: 'text', path: 'employeeId', label: t('people.carer.employeeId') },
          ],
        },
        {
          title: t('people.client.how to reach'),
          fields: [...phoneFields(), { kind: 'text', path: 'email', label: t('form.email') }],
        },
        {
          title: t('people.carer.sign-in'),
          fields: [
            { kind: 'text', path: 'username', label: t('people.contact.username') },
            { kind: 'secret', path: 'password', label: t('people.carer.new pin'), isNumeric: true },
            maySend('sendSMS') && { kind: 'tick', path: 'sendSMS', label: t('people.carer.send by sms') },
            maySend('sendEmail') && {
              kind: 'tick',
              path: 'sendEmail',
              label: t('people.carer.send by email'),
            },
            !form.record.isNew() && {
              kind: 'tick',
              path: 'enabled',
              label: t('people.carer.active'),
              isWide: true,
            },
          ],
        },
        {
          title: t('people.carer.work'),
          fields: [
            {
              kind: 'several',
              path: 'teamsForNurse',
              label: t('people.client.teams'),
              options: teamOptions(),
            },
            { kind: 'day', path: 'serviceInformation.workStartDate', label: t('people.carer.workStartDate') },
            {
              kind: 'number',
              path: 'serviceInformation.monthlyWorkMinutes',
              label: t('people.carer.monthlyWork'),
              unit: 'h',
              decimals: 2,
              scale: 60,
            },
            {
              kind: 'number',
              path: 'serviceInformation.initialToilMinutes',
              label: t('people.carer.toil'),
              unit: 'h',
              decimals: 2,
              scale: 60,
            },
            {
              kind: 'choice',
              path: 'travelMethod',
              label: t('people.carer.travelMethod'),
              options: travelMethods.map((id) => ({ id, name: t(`people.carer.travel.${id}`) })),
            },
            {
              kind: 'own',
              path: 'startAddress',
              label: t('people.carer.start'),
              show: (start) => (start as NamedAddressRecord | null)?.addressRoad ?? '-',
              draw: () => (
                <StartPlace
                  label={t('people.carer.start')}
                  home={form.get('homeAddress')}
                  value={form.get('startAddress')}
                  onChange={(start) => form.set('startAddress', start)}
                />
              ),
            },
            ...customFields<CarerRecord>('nurseCustom1Model'),
          ],
        },
        {
          title: t('people.carer.home'),
          fields: [...addressFields<CarerRecord>('homeAddress'), placeField<CarerRecord>(place)],
        },
        {
          title: t('people.carer.emergency'),
          fields: [
            { kind: 'text', path: 'icecontact.ICEContact', label: t('form.name') },
            { kind: 'text', path: 'icecontact.ICEPhone', label: t('form.phone') },
            { kind: 'text', path: 'icecontact.ICERelationship', label: t('people.carer.relationship') },
          ],
        },
      ],
    },
    {
      name: 'certifications',
      label: t('people.carer.tabs.certifications'),
      sections: [
        {
          fields: [
            {
              kind: 'own',
              path: 'certifications',
              label: t('people.carer.tabs.certifications'),
              isWide: true,
              draw: () => (
                <Certifications
                  carerId={form.record.id}
                  value={form.get('certifications') ?? []}
                  onChange={(held) => form.set('certifications', held)}
                />
              ),
            },
          ],
        },
      ],
    },
    {
      name: 'specialities',
      label: t('people.carer.tabs.specialities'),
      sections: [
        {
          fields: [
            {
              kind: 'own',
              path: 'specialties',
              label: t('people.carer.tabs.specialities'),
              isWide: true,
              draw: () => (
                <TagsField
                  label={t('people.carer.tabs.specialities')}
                  value={specialities.map(({ name }) => name)}
                  onChange={(names) =>
                    form.set(
                      'specialties',
                      names.map(
                        (name) =>
                          specialities.find((one) => one.name === name) ?? { id: null as never, name },
                      ),
                    )
                  }
                />
              ),
            },
          ],
        },
      ],
    },
  ]
}
