import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { hideableParts } from '../../model/client/hideableParts'
import { Model } from '../../model/Model'
import type { PropertyRecord } from '../../model/settings/SettingsRecord'
import { SettingsPropertyCollection } from '../../model/settings/SettingsProperty'
import { changeSettings } from '../../model/settings/storedSettings'
import { Form } from '../../ui/form'

type Values = Record<string, string>

function listsFields(text: string) {
  try {
    const lists: unknown = JSON.parse(text)
    const isList = (list: unknown) =>
      Array.isArray(list) && list.every((path) => typeof path === 'string' && path)
    return typeof lists === 'object' && !Array.isArray(lists) && Object.values(lists ?? {}).every(isList)
  } catch {
    return false
  }
}

const holdsMinutes = (text: string) => /^(off|-?\d+(\s*,\s*-?\d+)*)$/.test(text.trim())
/** Links to other sites, or to pages of the app such as "#reports/nurse". */
const holdsLinks = (text: string) =>
  text.split(',').every((link) => /^[^;]+;\s*((https?|mailto|tel):|[#/])[^;]+$/i.test(link))
const namesParts = (text: string) =>
  text.split(',').every((name) => name.includes(':') || hideableParts.some((part) => part === name))

/** Checks for texts that would be ignored without a warning if they couldn't be read. */
const readable: Record<string, (text: string) => boolean> = {
  importantClientFields: listsFields,
  importantCarerFields: listsFields,
  mobileNotificationVisitStartMomentsMin: holdsMinutes,
  mobileNotificationVisitEndMomentsMin: holdsMinutes,
  customLinks: holdsLinks,
  filteredServices: (text) => /^\d+(,\d+)*$/.test(text),
  specialServicesOnMobile: (text) => /^\d+$/.test(text),
  hiddenClientFieldsMobile: namesParts,
}

const messageFor = (name: string) =>
  name === 'hiddenClientFieldsMobile'
    ? t('settings.system.unknown part', { names: hideableParts.join(', ') })
    : t('settings.system.not readable')

/** A message for each text that can't be read. */
export const findUnreadable = (texts: Values) =>
  Object.fromEntries(
    Object.entries(texts)
      .filter(([name, text]) => text && readable[name]?.(text) === false)
      .map(([name]) => [name, messageFor(name)]),
  )

/** The organisation's properties as one record, with their texts by name. */
export class PropertyValues extends Model<Values> {}

async function readValues(): Promise<Values> {
  const properties = await new SettingsPropertyCollection([], { settingsId: vl.settings().id }).fetch()
  const values = properties.toJSON().map(({ name, value }) => [name, value])
  return { id: vl.settings().id, ...Object.fromEntries(values) } as Values
}

/** The form for the properties. Saving keeps the current values of those that the user hasn't changed. */
export async function openProperties() {
  let present = await readValues()
  const changesOf = (copy: PropertyValues) =>
    Object.entries(copy.toJSON()).filter(([name, value]) => value !== (present[name] ?? ''))
  return new Form(new PropertyValues(present), {
    // A text that has been unreadable for years must not keep the others from being saved.
    checks: (draft) => findUnreadable(Object.fromEntries(changesOf(draft))),
    read: async () => (present = await readValues()),
    send: async (copy) => {
      const properties: PropertyRecord[] = changesOf(copy).map(([name, value]) => ({
        name,
        type: 'text',
        value,
      }))
      const names = new Set(properties.map(({ name }) => name))
      await changeSettings((settings) => ({
        properties: [...settings.get('properties').filter(({ name }) => !names.has(name)), ...properties],
      }))
      // The back end keeps the password and never sends it back.
      copy.unset('PSOPPassword')
    },
  })
}
