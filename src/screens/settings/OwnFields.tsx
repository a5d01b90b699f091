import { observer } from 'mobx-react-lite'
import { t, type TextKey } from '../../common/texts'
import type { CustomFieldModel } from '../../model/settings/SettingsRecord'
import { readSettings, saveSettings } from '../../model/settings/storedSettings'
import type { Field } from '../../ui/form/editor'
import { Catalogue } from './Catalogue'
import { needsText } from './lists'
import { inputs, OwnField, readOwnFields, toKey, withOwnField, type OwnFieldRecord } from './ownFields'

type DefinedIn = 'clientCustom1Model' | 'nurseCustom1Model'

const readDefinitions = async (definedIn: DefinedIn) => (await readSettings()).get(definedIn) ?? []
const saveDefinitions = (definedIn: DefinedIn, definitions: CustomFieldModel[]) =>
  saveSettings({ [definedIn]: definitions })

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

const FieldList = observer(function FieldList({ definedIn }: { definedIn: DefinedIn }) {
  const isOfClients = definedIn === 'clientCustom1Model'

  async function save(field: OwnField) {
    const settings = await readSettings()
    const definitions = settings.get(definedIn) ?? []
    // Clients' and carers' fields share the texts of their labels.
    const all = [...settings.get('clientCustom1Model'), ...settings.get('nurseCustom1Model')]
    const key = field.get('id') ?? makeKey(field, all)
    field.set({ id: key, key })
    await saveDefinitions(definedIn, withOwnField(definitions, field.toJSON()))
  }

  return (
    <Catalogue<OwnField>
      name={definedIn}
      title={t(isOfClients ? 'settings.own fields.of clients' : 'settings.own fields.of carers')}
      load={async () => readOwnFields(await readDefinitions(definedIn))}
      make={() => new OwnField()}
      save={save}
      remove={async (field) => {
        const definitions = await readDefinitions(definedIn)
        await saveDefinitions(
          definedIn,
          definitions.filter(({ key }) => key !== field.get('key')),
        )
      }}
      deleteInfo={t('settings.own fields.delete info')}
      columns={[
        { name: 'name', label: t('settings.name'), value: (field) => field.getName() },
        { name: 'key', label: t('settings.own fields.key'), value: (field) => field.get('key') },
        {
          name: 'required',
          label: t('settings.own fields.required'),
          value: (field) => (field.get('required') ? t('general.yes') : ''),
        },
        {
          name: 'phone',
          label: t('settings.own fields.on phone'),
          value: (field) => (field.get('onPhone') ? t('general.yes') : ''),
        },
      ]}
      fields={(form) => [
        ...labelFields(),
        // By its key the stored values are found.
        ...(form.record.isNew()
          ? [{ kind: 'text', path: 'key', label: t('settings.own fields.new key') } as const]
          : []),
        { kind: 'tick', path: 'required', label: t('settings.own fields.required') },
        { kind: 'tick', path: 'onPhone', label: t('settings.own fields.on phone') },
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

/** A key of its own: another field's would show that one's values. */
function makeKey(field: OwnField, definitions: readonly CustomFieldModel[]) {
  const wanted = toKey(field.get('key')) || toKey(field.getName()) || 'field'
  let key = wanted
  for (let count = 2; definitions.some((one) => one.key === key); count++) key = wanted + count
  return key
}

export const OwnFields = observer(function OwnFields() {
  return (
    <>
      <FieldList definedIn="clientCustom1Model" />
      <FieldList definedIn="nurseCustom1Model" />
    </>
  )
})
