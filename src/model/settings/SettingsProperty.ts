import { Collection } from '../Collection'
import { Model, type ChangeOptions } from '../Model'
import type { PropertyRecord } from './SettingsRecord'

/** A switch, number or text with which an organisation configures the system. It is identified by its name. */
export class SettingsProperty extends Model<PropertyRecord> {
  protected override defaults(): Partial<PropertyRecord> {
    return { value: '' }
  }
}

export class SettingsPropertyCollection extends Collection<SettingsProperty> {
  /** With the id of the settings that the properties belong to. */
  declare options: ChangeOptions & { settingsId: number | null }

  protected make(values: Partial<PropertyRecord>) {
    return new SettingsProperty(values)
  }

  protected override keyOf(entry: Partial<PropertyRecord>) {
    return entry.name ?? null
  }

  override url() {
    return `settings/properties/${this.options.settingsId}`
  }
}
