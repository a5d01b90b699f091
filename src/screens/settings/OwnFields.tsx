import { observer } from 'mobx-react-lite'
import { t, type TextKey } from '../../common/texts'
import { readSettings } from '../../model/settings/storedSettings'
import type { Field } from '../../ui/form/editor'
import { Catalogue } from './Catalogue'
import { needsText } from './lists'
import {
  inputs,
  OwnField,
  readOwnFields,
  removeOwnField,
  saveOwnField,
  type DefinedIn,
  type OwnFieldRecord,
} from './ownFields'

const inputNames: Record<(typeof inputs)[number], TextKey> = {
  c1: 'settings.own fields.first line',
  c2: 'settings.own fields.second line',
  c3: 'settings.own fields.third line',
  t1: 'settings.own fields.long text',
}

const labelFields = () =>
  inputs.flatMap((input) =>
    (['en', 'fi'] as const).map((language): Field<OwnFieldRecord> => ({
      kind: 'text',
      path: `${language}.${input}`,
      label: `${t(inputNames[input])}, ${t(`settings.own fields.in ${language}`)}`,
      maxLength: 100,
    })),
  )

/** Ask carers for the field in their profile on the phone. The phone shows no custom fields of clients. */
const profileTicks = [
  { path: 'required', label: 'settings.own fields.required' },
  { path: 'onPhone', label: 'settings.own fields.on phone' },
] as const

const FieldList = observer(function FieldList({ definedIn }: { definedIn: DefinedIn }) {
  const isOfClients = definedIn === 'clientCustom1Model'
  const asked = isOfClients ? [] : profileTicks

  return (
    <Catalogue<OwnField>
      name={definedIn}
      title={t(isOfClients ? 'settings.own fields.of clients' : 'settings.own fields.of carers')}
      load={async () => readOwnFields((await readSettings()).get(definedIn))}
      make={() => new OwnField()}
      save={(field) => saveOwnField(definedIn, field)}
      remove={(field) => removeOwnField(definedIn, field)}
      deleteInfo={t('settings.own fields.delete info')}
      columns={[
        { name: 'name', label: t('settings.name'), value: (field) => field.getName() },
        { name: 'key', label: t('settings.own fields.key'), value: (field) => field.get('key') },
        ...asked.map(({ path, label }) => ({
          name: path,
          label: t(label),
          value: (field: OwnField) => (field.get(path) ? t('general.yes') : ''),
        })),
      ]}
      fields={(form) => [
        ...labelFields(),
        // Fixed once stored, because the key finds the stored values.
        form.record.isNew() && { kind: 'text', path: 'key', label: t('settings.own fields.new key') },
        ...asked.map(({ path, label }) => ({ kind: 'tick', path, label: t(label) }) as const),
      ]}
      checks={({ attributes: { en, fi } }) =>
        needsText('en.c1', inputs.map((input) => en[input] || fi[input]).find(Boolean))
      }
      nameOf={(field) => field.getName()}
      add={t('settings.own fields.add')}
      edit={t('settings.own fields.edit')}
      empty={t('settings.own fields.none')}
      width={640}
    />
  )
})

export const OwnFields = observer(function OwnFields() {
  return (
    <>
      <FieldList definedIn="clientCustom1Model" />
      <FieldList definedIn="nurseCustom1Model" />
    </>
  )
})
