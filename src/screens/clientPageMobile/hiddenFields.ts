import { getPropertyCsvValues } from '../../common/properties'
import { ESettingsHiddenClientFieldsMobile } from '../../common/propertyNames'
import type { HideablePart } from '../../model/client/hideableParts'

/** The tabs and fields of a client that an organisation's carers don't see, written as they are named in the code. */
export const getHiddenFields = () =>
  new Set(getPropertyCsvValues(ESettingsHiddenClientFieldsMobile) as HideablePart[])
