import { userRoleContact } from '../../common/signedIn'
import { getPropertyValue } from '../../common/properties'
import {
  ESettingsPropertyCarerMessageTypes,
  ESettingsPropertyClientMessageTypes,
  ESettingsPropertyContactMessageTypes,
} from '../../common/propertyNames'
import { t } from '../../common/texts'

/** Stands in the organisation's list, and for a message without a type. */
export const noType = 'null'

/** The types of a diary that the organisation has set; the first one is chosen unless the user chooses another. */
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
  const entries = [...new Set(list.split(','))].sort()
  const types = entries.map((entry) => ({ value: entry, label: entry, disabled: false }))
  if (entries[0] !== noType) return types
  if (entries.length === 1) return []
  return [
    { value: noType, label: t('messages.no type'), disabled: false },
    { value: '-', label: '-'.repeat(14), disabled: true },
    ...types.slice(1),
  ]
}
