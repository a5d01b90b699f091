import { userRoleContact } from '../../common/signedIn'
import { getPropertyValue } from '../../common/properties'
import {
  ESettingsPropertyCarerMessageTypes,
  ESettingsPropertyClientMessageTypes,
  ESettingsPropertyContactMessageTypes,
} from '../../common/propertyNames'
import { t } from '../../common/texts'

/** Says in the organisation's list that a message may go without a type, and stands for none. */
export const noType = 'null'

/** The types of a diary that the organisation has set. Unless the user chooses one, it is the first: none, where that may be. */
export function getMessageTypes(isClients: boolean) {
  if (!isClients) return readMessageTypes(getPropertyValue(ESettingsPropertyCarerMessageTypes))
  return readMessageTypes(
    getPropertyValue(
      userRoleContact() ? ESettingsPropertyContactMessageTypes : ESettingsPropertyClientMessageTypes,
    ),
  )
}

export function readMessageTypes(list: string | null) {
  if (!list?.trim()) return []
  const entries = new Set(
    list
      .split(',')
      .map((entry) => entry.trim())
      .filter(Boolean),
  )
  const isOptional = entries.delete(noType)
  const types = [...entries].sort().map((entry) => ({ value: entry, label: entry, disabled: false }))
  if (!isOptional || !types.length) return types
  return [
    { value: noType, label: t('messages.no type'), disabled: false },
    { value: '-', label: '-'.repeat(14), disabled: true },
    ...types,
  ]
}
