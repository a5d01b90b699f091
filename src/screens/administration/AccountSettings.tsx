import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getCompanyTimeZoneOffset, getTimeZoneStringFromOffset } from '../../common/dates'
import { getCountryCode } from '../../common/properties'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { changesSince } from '../../model/changesSince'
import type { SyncOptions } from '../../model/Model'
import type { Settings } from '../../model/settings/Settings'
import { countries, type Country, type SettingsRecord } from '../../model/settings/SettingsRecord'
import { readSettings, saveSettings } from '../../model/settings/storedSettings'
import { Form } from '../../ui/form'
import { addressFields, placeField, useAddressPlace, type AddressPlace } from '../../ui/form/address'
import { RecordEditor, type Field, type Tab } from '../../ui/form/editor'
import { Loadable } from '../../ui/Loadable'
import { DropDownPicker } from '../../ui/select'
import { showSuccess } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'

declare module '../../common/screenProps' {
  interface ScreenProps {
    accountSettings: NoProps
  }
}

const send = async (copy: Settings, { since = {}, ...options }: SyncOptions) =>
  copy.set(await saveSettings(changesSince(since, copy.toJSON()), options))

/** Filled in when the user chooses a country, because the time zone soon can't be changed any more. */
const zoneOf: Record<Country, string> = {
  FI: 'Europe/Helsinki',
  GB: 'Europe/London',
  'GB-NIR': 'Europe/London',
  IE: 'Europe/Dublin',
  UKIE: 'Europe/London',
}

const zones = () => Intl.supportedValuesOf('timeZone').map((id) => ({ id, name: id.replaceAll('_', ' ') }))

function accountTab(form: Form<Settings>, place: AddressPlace, isInUse: boolean): Tab<SettingsRecord> {
  const { timezone } = form.record.attributes
  const whereabouts: Field<SettingsRecord>[] = isInUse
    ? [
        {
          kind: 'own',
          path: 'country',
          label: t('settings.account.country'),
          draw: () => <Text lh="36px">{t(`settings.account.countries.${getCountryCode() as Country}`)}</Text>,
        },
        {
          kind: 'own',
          path: 'timezone',
          label: t('settings.account.timezone'),
          // Another back end may only give the offset.
          draw: () => (
            <Text lh="36px">{timezone || getTimeZoneStringFromOffset(getCompanyTimeZoneOffset() ?? 0)}</Text>
          ),
        },
      ]
    : [
        {
          kind: 'own',
          path: 'country',
          label: t('settings.account.country'),
          show: (id) => t(`settings.account.countries.${id as Country}`),
          draw: () => (
            <DropDownPicker
              aria-label={t('settings.account.country')}
              collection={countries.map((id) => ({ id }))}
              optionFormatter={({ id }) => t(`settings.account.countries.${id}`)}
              value={form.get('country')}
              onChange={(chosen) => {
                if (!chosen) return
                form.set('country', chosen)
                form.set('timezone', zoneOf[chosen])
              }}
            />
          ),
        },
        { kind: 'choice', path: 'timezone', label: t('settings.account.timezone'), options: zones() },
      ]
  return {
    name: 'general',
    label: t('nav.accountsettings'),
    sections: [
      {
        title: t('settings.account.company'),
        fields: [
          { kind: 'text', path: 'customerName', label: t('settings.account.customerName'), maxLength: 200 },
          ...whereabouts,
          {
            kind: 'own',
            path: 'id',
            label: '',
            isWide: true,
            draw: () => <Text size="sm">{t('settings.account.fixed info')}</Text>,
          },
        ],
      },
      {
        title: t('settings.account.office'),
        fields: [...addressFields<SettingsRecord>('companyAddress'), placeField(place)],
      },
      {
        title: t('settings.account.visits'),
        fields: [
          {
            kind: 'number',
            path: 'draggingResolutionMin',
            label: t('settings.account.dragging'),
            unit: 'min',
          },
          { kind: 'tick', path: 'features.sleepIn', label: t('settings.account.sleepIn') },
          {
            kind: 'tick',
            path: 'disableNurseSchedule',
            label: t('settings.account.disableNurseSchedule'),
            isWide: true,
          },
        ],
      },
      {
        title: t('settings.account.connections'),
        fields: [
          { kind: 'text', path: 'intercomId', label: t('settings.account.intercomId') },
          ...(['cibit', 'mhc', 'tvelho'] as const).map((name): Field<SettingsRecord> => ({
            kind: 'tick',
            path: `importInterfaces.${name}`,
            label: t('settings.account.import', { name: name.toUpperCase() }),
            isWide: true,
          })),
        ],
      },
      {
        title: t('settings.system.not used yet'),
        fields: [
          { kind: 'text', path: 'optimizerUrl', label: t('settings.account.optimizerUrl') },
          {
            kind: 'text',
            path: 'defaultOptimizerProfile',
            label: t('settings.account.defaultOptimizerProfile'),
          },
          { kind: 'tick', path: 'enableOptimization', label: t('settings.account.enableOptimization') },
          { kind: 'tick', path: 'incidentReports', label: t('settings.account.incidentReports') },
        ],
      },
    ],
  }
}

/** Edits the organisation's own record. */
const AccountSettings = observer(function AccountSettings() {
  const settings = useLoaded('settings', readSettings)
  const carers = useShared('nurseCollection')
  return (
    <Loadable of={carers}>
      {([list]) => (
        <Loadable of={settings}>
          {(record) => <AccountEditor settings={record} hasCarers={list.length > 0} />}
        </Loadable>
      )}
    </Loadable>
  )
})

interface AccountEditorProps {
  settings: Settings
  hasCarers: boolean
}

const AccountEditor = observer(function AccountEditor({ settings, hasCarers }: AccountEditorProps) {
  const [form] = useState(() => new Form(settings, { send, refusedFields: { 2004: 'timezone' } }))
  const place = useAddressPlace(form, 'companyAddress')
  return (
    <RecordEditor
      form={form}
      tabs={[accountTab(form, place, hasCarers || Boolean(vl.clientCollection?.length))]}
      title={settings.getCustomerName() || t('nav.accountsettings')}
      onSave={async () => {
        await place.settle()
        return form.save()
      }}
      onSaved={() => showSuccess(t('general.save successful'))}
    />
  )
})

export default AccountSettings
