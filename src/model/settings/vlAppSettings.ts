import { createAtom, runInAction } from 'mobx'
import { changeLanguage, languageFor, setCustomLabels } from '../../common/texts'
import { vl } from '../../common/vl'
import { ESettingsPropertyPSOPPassword } from '../../common/propertyNames'
import { Settings } from './Settings'
import type { SettingsRecord } from './SettingsRecord'

declare module '../../common/vl' {
  interface Vl {
    /** The organisation's settings from the last sign-in, until others are stored. */
    settings: typeof settings
    storeSettings: typeof storeSettings
    clearSettings: typeof clearSettings
    settingsStored: typeof settingsStored
  }
}

const storedKey = 'settings'
let held: Settings | null = null
/** Makes screens that read the settings follow a new sign-in. */
const change = createAtom('settings')

export function settings(forceReload = false): Settings {
  change.reportObserved()
  if (held && !forceReload) return held
  const stored = read()
  if (!stored) return new Settings()
  held = new Settings(stored)
  nameCustomFields(stored)
  changeLanguage(languageFor(stored.country))
  return held
}

/** Stores the settings from a sign-in answer. */
export function storeSettings(answer: SettingsRecord) {
  // The password of the voucher system must not be stored on a device.
  const properties = answer?.properties?.filter(({ name }) => name !== ESettingsPropertyPSOPPassword)
  runInAction(() => {
    // If the device is full, this throws and the earlier settings stay.
    localStorage.setItem(storedKey, `${JSON.stringify(answer && { ...answer, properties })}`)
    // Applies their language and labels before a screen draws anything with them.
    followSettings()
  })
}

/** Takes over the stored settings, which may come from another tab. */
export function followSettings() {
  held = null
  change.reportChanged()
  settings()
}

export function clearSettings() {
  held = null
  localStorage.removeItem(storedKey)
  change.reportChanged()
}

export const settingsStored = () => localStorage.getItem(storedKey) !== null

function read(): SettingsRecord | null {
  const text = localStorage.getItem(storedKey)
  // "undefined" was stored by a sign-in without settings.
  return text && text !== 'undefined' ? (JSON.parse(text) as SettingsRecord | null) : null
}

/** Makes the labels of the organisation's custom fields available as texts such as "custom1.diet.c1". */
function nameCustomFields({ clientCustom1Model, nurseCustom1Model }: SettingsRecord) {
  const labels: Parameters<typeof setCustomLabels>[0] = {}
  for (const { locale, key, c1, c2, c3, t1 } of [...(clientCustom1Model ?? []), ...(nurseCustom1Model ?? [])])
    (labels[locale || 'en-US'] ??= {})[key] = { c1, c2, c3, t1 }
  setCustomLabels(labels)
}

runInAction(() => Object.assign(vl, { settings, storeSettings, clearSettings, settingsStored }))
