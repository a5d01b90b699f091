import { Collection } from '../Collection'
import { Model } from '../Model'
import type { PreferenceRecord } from './SettingsRecord'

/** A preference of the signed-in user. */
export class UserSetting extends Model<PreferenceRecord> {
  protected override defaults(): Partial<PreferenceRecord> {
    return { value: '' }
  }

  protected override urlRoot() {
    return 'prefs'
  }
}

export class UserSettingsCollection extends Collection<UserSetting> {
  /** The last save of each preference. The next one waits for it, or a new preference would be created twice. */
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

  /** Sets a preference, here at once, and saves it. */
  async store(name: string, type: string, value: string) {
    const setting = this.findByName(name) ?? this.add({ name, type })[0]!
    setting.set('value', value)
    // The answer to the previous save brings back its value, so this one is set again.
    const save = (this.#saves.get(name) ?? Promise.resolve()).then(() => setting.save({ value }))
    this.#saves.set(
      name,
      save.catch(() => {}),
    )
    await save
  }
}
