import { isOn, splitCsv, wholeNumber } from '../../common/properties'
import { vl } from '../../common/vl'

/** A preference of the signed-in user, once `getUserSettings` has loaded them. */
const valueOf = (name: string) => vl.userSettingsCollection?.findByName(name)?.get('value')

/** Nobody waits for the answer: if the value isn't stored, it is merely forgotten. */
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
