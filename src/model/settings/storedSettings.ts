import { request } from '../../common/http'
import { vl } from '../../common/vl'
import { Settings } from './Settings'
import type { SettingsRecord } from './SettingsRecord'

const present = () => new Settings({ id: vl.settings().id })

/** The organisation's settings as the back end has them by now. */
export const readSettings = () => present().fetch()

/**
 * Sends a part of the settings: all else stays as it is. Who has made the change sees it at once, others with their next
 * sign-in.
 */
export async function saveSettings(changes: Partial<SettingsRecord>) {
  const { data } = await request<SettingsRecord>(present().url(), { method: 'PUT', json: changes })
  vl.storeSettings(data)
  return data
}

/** Takes over what another list has changed in the settings. */
export async function refreshSettings() {
  vl.storeSettings((await readSettings()).toJSON())
}
