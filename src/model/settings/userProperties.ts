import { isOn, splitCsv, wholeNumber } from '../../common/properties'
import { vl } from '../../common/vl'

/** What the signed-in user wants remembered, once `getUserSettings` has loaded it. */
const valueOf = (name: string) => vl.userSettingsCollection?.findByName(name)?.get('value')

/** Nobody waits for the answer: a value that is not stored is only forgotten. */
function store(name: string, type: string, value: string) {
  vl.userSettingsCollection?.store(name, type, value).catch(() => undefined)
}

export const getUserProperty = (key: string) => valueOf(`userProperty.${key}`)
/** @public */
export const isUserPropertyEnabled = (key: string) => isOn(getUserProperty(key) ?? '')
export const getUserPropertyCsvValue = (key: string) => splitCsv(getUserProperty(key))
/** @public */
export const getUserPropertyIntValue = (key: string) => wholeNumber(getUserProperty(key))

export const setUserProperty = (key: string, value: string) =>
  store(`userProperty.${key}`, 'userProperty', value)
export const setUserPropertyCsvValue = (key: string, values: readonly (string | number)[]) =>
  setUserProperty(key, values.join(','))

/** Help notes that the user has read. */
export const isHelperRead = (id: string) => valueOf(`helper.${id}`) === 'true'
export const setHelperRead = (id: string) => store(`helper.${id}`, 'helper', 'true')
