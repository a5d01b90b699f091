import { request } from '../../common/http'
import { vl } from '../../common/vl'
import { changesSince } from '../changesSince'
import type { SyncOptions } from '../Model'
import { saveOverNewest } from '../saveOverNewest'
import { Settings } from './Settings'
import type { SettingsRecord } from './SettingsRecord'

const present = () => new Settings({ id: vl.settings().id })

/** The organisation's settings as the back end has them now. */
export const readSettings = () => present().fetch()

/**
 * Saves part of the settings and leaves the rest as it is. The user who made the change sees it at once, others after their next
 * sign-in.
 */
export async function saveSettings(
  changes: Partial<SettingsRecord>,
  options: Pick<SyncOptions, 'over' | 'once'>,
) {
  const { data } = await request<Partial<SettingsRecord> | null>(present().url(), {
    method: 'PUT',
    json: changes,
    ...options,
  })
  // An organisation's own back end may return only part of the record. The missing fields keep their values.
  const stored = { ...vl.settings().toJSON(), ...changes, ...data }
  vl.storeSettings(stored)
  return stored
}

/** Changes a list in the settings, based on its latest state on the back end. */
export const changeSettings = (change: (settings: Settings) => Partial<SettingsRecord>) =>
  saveOverNewest(async (markOf) => {
    const settings = await readSettings()
    const before = settings.toJSON()
    const changes = changesSince(before, { ...before, ...change(settings) })
    return saveSettings(changes, { over: markOf(before, settings.mark) })
  })

/** Reloads the settings, for example after another list has changed part of them. */
export async function refreshSettings() {
  vl.storeSettings((await readSettings()).toJSON())
}
