import { getPropertyJSONValues } from './properties'
import { t } from './texts'
import { validateNotNullOrEmptyIfString, type CheckResult } from './validators'

interface Checkable {
  get(path: string): unknown
}

/** The checked fields by path. "geocodes" is the map position of a client's address. */
interface ImportantFields {
  validFields: Record<string, CheckResult>
  invalidFields: Record<string, CheckResult>
}

/** The paths that the organisation has listed, in groups whose names don't matter. Invalid settings list none. */
function importantPaths(propertyName: string): string[] {
  try {
    const paths = Object.values(getPropertyJSONValues<Record<string, string[]>>(propertyName) ?? {}).flat()
    return [...new Set(paths)].filter((path) => typeof path === 'string')
  } catch {
    return []
  }
}

/** Checks the fields that the organisation wants filled in. A record can be saved without them. */
export const ImportantFieldValidator = {
  validate(record: Checkable, propertyName: string): ImportantFields {
    const results = new Map(
      importantPaths(propertyName).map((path) => [path, validateNotNullOrEmptyIfString(record.get(path))]),
    )
    const address = record.get('clientAddress') as
      { addressRoad?: string; latitude?: number; longitude?: number } | null | undefined
    if (address && typeof address === 'object') {
      const hasPosition = !!address.latitude && !!address.longitude
      results.set('geocodes', {
        isValid: hasPosition,
        ...(!hasPosition && address.addressRoad && { message: t('validation.no coordinates') }),
      })
    }
    const having = (isValid: boolean) =>
      Object.fromEntries([...results].filter(([, result]) => result.isValid === isValid))
    return { validFields: having(true), invalidFields: having(false) }
  },

  hasInvalidFields: ({ invalidFields }: ImportantFields) => Object.keys(invalidFields).length > 0,

  hasEmptyImportantFields: (record: Checkable, propertyName: string) =>
    ImportantFieldValidator.hasInvalidFields(ImportantFieldValidator.validate(record, propertyName)),
}
