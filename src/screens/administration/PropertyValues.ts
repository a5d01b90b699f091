import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Model } from '../../model/Model'
import type { PropertyRecord } from '../../model/settings/SettingsRecord'
import { SettingsPropertyCollection } from '../../model/settings/SettingsProperty'
import { saveSettings } from '../../model/settings/storedSettings'
import { Form } from '../../ui/form'

type Values = Record<string, string>

const jsonNames = ['importantClientFields', 'importantCarerFields']

function isJson(text: string) {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

/** The organisation's properties as one record: their texts by their names. */
export class PropertyValues extends Model<Values> {
  override getValidators() {
    // What can't be read would be passed over without a word.
    const check = (text: string) =>
      !text || isJson(text) ? { isValid: true } : { isValid: false, message: t('settings.system.no json') }
    return Object.fromEntries(jsonNames.map((name) => [name, check]))
  }
}

async function readValues(): Promise<Values> {
  const properties = await new SettingsPropertyCollection([], { settingsId: vl.settings().id }).fetch()
  const values = properties.toJSON().map(({ name, value }) => [name, value])
  return { id: vl.settings().id, ...Object.fromEntries(values) } as Values
}

/** The editing of the properties. Only those that were changed are sent. */
export async function openProperties() {
  let present = await readValues()
  return new Form(new PropertyValues(present), {
    read: async () => (present = await readValues()),
    send: async (copy) => {
      const changed = Object.entries(copy.toJSON()).filter(([name, value]) => value !== (present[name] ?? ''))
      const properties: PropertyRecord[] = changed.map(([name, value]) => ({ name, type: 'text', value }))
      await saveSettings({ properties })
      // It is kept, and never told again.
      copy.unset('PSOPPassword')
    },
  })
}
