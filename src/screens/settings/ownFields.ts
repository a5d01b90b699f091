import { compareStructural } from 'mobx'
import { localizedName } from '../../common/localizedName'
import { Model } from '../../model/Model'
import type { CustomFieldModel } from '../../model/settings/SettingsRecord'
import { changeSettings } from '../../model/settings/storedSettings'

export type DefinedIn = 'clientCustom1Model' | 'nurseCustom1Model'

export const inputs = ['c1', 'c2', 'c3', 't1'] as const
type Labels = Record<(typeof inputs)[number], string>

export interface OwnFieldRecord {
  /** The key, once the field is stored. */
  id: string | null
  key: string
  required: boolean
  onPhone: boolean
  en: Labels
  fi: Labels
}

const noLabels: Labels = { c1: '', c2: '', c3: '', t1: '' }

/** A field that the organisation has added to the records of clients or carers. The settings define it once for each language. */
export class OwnField extends Model<OwnFieldRecord> {
  protected override defaults(): Partial<OwnFieldRecord> {
    return { id: null, key: '', required: false, onPhone: false, en: noLabels, fi: noLabels }
  }

  getName() {
    const { en, fi, key } = this.attributes
    return inputs.map((input) => localizedName(fi[input], en[input])).find(Boolean) ?? key
  }
}

const labelsOf = ({ c1, c2, c3, t1 }: CustomFieldModel = noLabels as CustomFieldModel) => ({ c1, c2, c3, t1 })
const isFinnish = ({ locale }: CustomFieldModel) => locale === 'fi-FI'
const placesOf = ({ uiPlacement }: CustomFieldModel) => (uiPlacement || '').split(',').filter(Boolean)

/** Combines the definitions in the settings into fields, in the same order. */
export function readOwnFields(definitions: readonly CustomFieldModel[]) {
  return [...new Set(definitions.map(({ key }) => key))].map((key) => {
    const own = definitions.filter((definition) => definition.key === key)
    return new OwnField({
      id: key,
      key,
      required: own[0]!.required,
      onPhone: placesOf(own[0]!).includes('mobile'),
      en: labelsOf(own.find((definition) => !isFinnish(definition))),
      fi: labelsOf(own.find(isFinnish)),
    })
  })
}

/** The definitions with one field changed or added. */
export function withOwnField(
  definitions: readonly CustomFieldModel[],
  field: OwnFieldRecord,
): CustomFieldModel[] {
  const { key, required, onPhone, en, fi } = field
  const before = definitions.filter((definition) => definition.key === key)
  // The form only asks about the phone, so the other places stay.
  const places = before[0] ? placesOf(before[0]).filter((place) => place !== 'mobile') : []
  const common = { key, required, uiPlacement: [...places, ...(onPhone ? ['mobile'] : [])].join() }
  const changed: CustomFieldModel[] = [
    { ...common, locale: 'en-US', ...en },
    { ...common, locale: 'fi-FI', ...fi },
  ]
  if (!before.length) return [...definitions, ...changed]
  return definitions.flatMap((definition) =>
    definition.key !== key ? [definition] : definition === before[0] ? changed : [],
  )
}

/** A key is part of the paths of its values, so it has only letters and digits. */
const toKey = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[^A-Za-z0-9]+/g, '')
    .slice(0, 40)

/** Makes a key that no other field has: otherwise the field would show that one's values. */
function makeKey(field: OwnField, definitions: readonly CustomFieldModel[]) {
  const wanted = toKey(field.get('key')) || toKey(field.getName()) || 'field'
  let key = wanted
  for (let count = 2; definitions.some((one) => one.key === key); count++) key = wanted + count
  return key
}

const isLabelledAs = (field: OwnField) => (other: OwnField) =>
  compareStructural([field.get('en'), field.get('fi')], [other.get('en'), other.get('fi')])

/** Saves a field. A new one may already be there, if its first answer was lost. */
export async function saveOwnField(definedIn: DefinedIn, field: OwnField) {
  let key = field.get('id')
  await changeSettings((settings) => {
    const definitions = settings.get(definedIn)
    // The labels of clients' and carers' fields are stored together, so their keys must differ too.
    const all = [...settings.get('clientCustom1Model'), ...settings.get('nurseCustom1Model')]
    key =
      field.get('id') ??
      readOwnFields(definitions).find(isLabelledAs(field))?.get('key') ??
      makeKey(field, all)
    return { [definedIn]: withOwnField(definitions, { ...field.toJSON(), key }) }
  })
  field.set({ id: key, key: key! })
}

export const removeOwnField = (definedIn: DefinedIn, field: OwnField) =>
  changeSettings((settings) => ({
    [definedIn]: settings.get(definedIn).filter(({ key }) => key !== field.get('key')),
  }))
