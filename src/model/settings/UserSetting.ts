import { Collection } from '../Collection'
import { Model } from '../Model'
import type { PreferenceRecord } from './SettingsRecord'

/** Something that the signed-in user wants remembered. */
export class UserSetting extends Model<PreferenceRecord> {
  protected override defaults(): Partial<PreferenceRecord> {
    return { value: '' }
  }

  protected override urlRoot() {
    return 'prefs'
  }
}

export class UserSettingsCollection extends Collection<UserSetting> {
  /** The last save of each name: a second one waits for it, else a new preference would be made twice. */
  #saves = new Map<string, Promise<unknown>>()

  protected make(values: Partial<PreferenceRecord>) {
    return new UserSetting(values)
  }

  override url() {
    return 'prefs'
  }

  findByName(name: string) {
    return this.find((setting) => setting.get('name') === name)
  }

  /** Sets a preference, here at once, and sends it. */
  async store(name: string, type: string, value: string) {
    const setting = this.findByName(name) ?? this.add({ name, type })[0]!
    setting.set('value', value)
    // The answer to the save before brings that one's value back, so this one is set again.
    const save = (this.#saves.get(name) ?? Promise.resolve()).then(() => setting.save({ value }))
    this.#saves.set(
      name,
      save.catch(() => {}),
    )
    await save
  }
}
