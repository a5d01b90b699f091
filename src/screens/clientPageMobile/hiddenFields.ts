import { getPropertyCsvValues } from '../../common/properties'
import { ESettingsHiddenClientFieldsMobile } from '../../common/propertyNames'
import type { HideablePart } from '../../model/client/hideableParts'

/** The tabs and fields of a client that the organisation hides from carers, by their names in the code. */
export const getHiddenFields = () =>
  new Set(getPropertyCsvValues(ESettingsHiddenClientFieldsMobile) as HideablePart[])
