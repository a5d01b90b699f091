import { userRoleContact } from '../../common/signedIn'
import { getPropertyValue } from '../../common/properties'
import {
  ESettingsPropertyCarerMessageTypes,
  ESettingsPropertyClientMessageTypes,
  ESettingsPropertyContactMessageTypes,
} from '../../common/propertyNames'
import { t } from '../../common/texts'

/** In the organisation's list, allows messages without a type; as a choice, means no type. */
export const noType = 'null'

/**
 * The message types that the organisation has set for a diary. The first is the default: "no type" if that is allowed.
 */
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
