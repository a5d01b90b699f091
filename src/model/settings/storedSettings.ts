import { request } from '../../common/http'
import { vl } from '../../common/vl'
import { changesSince } from '../changesSince'
import { saveOverNewest } from '../saveOverNewest'
import { Settings } from './Settings'
import type { SettingsRecord } from './SettingsRecord'

const present = () => new Settings({ id: vl.settings().id })

/** The organisation's settings as the back end has them by now. */
export const readSettings = () => present().fetch()

/**
 * Sends a part of the settings: all else stays as it is. Who has made the change sees it at once, others with their next
 * sign-in.
 */
export async function saveSettings(changes: Partial<SettingsRecord>, over?: string | null) {
  const headers: Record<string, string> = over ? { 'If-Match': over } : {}
  const { data } = await request<Partial<SettingsRecord> | null>(present().url(), {
    method: 'PUT',
    json: changes,
    headers,
  })
  // A back end of one's own may answer less than the whole record: what is missing there still holds.
  const stored = { ...vl.settings().toJSON(), ...changes, ...data }
  vl.storeSettings(stored)
  return stored
}

/** Changes a list that the settings hold, as it is by now. */
export const changeSettings = (change: (settings: Settings) => Partial<SettingsRecord>) =>
  saveOverNewest(async (markOf) => {
    const settings = await readSettings()
    const before = settings.toJSON()
    const changes = changesSince(before, { ...before, ...change(settings) })
    return saveSettings(changes, markOf(before, settings.mark))
  })

/** Takes over what another list has changed in the settings. */
export async function refreshSettings() {
  vl.storeSettings((await readSettings()).toJSON())
}
