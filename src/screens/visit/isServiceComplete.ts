import { EServiceElementStatusValueOk, EServiceElementUiTypeStatus } from '../../model/service/constants'
import type { Service } from '../../model/service/Service'
import type { ServiceElementUiType } from '../../model/service/ServiceRecord'
import type { ServiceValue } from '../../model/service/ServiceValue'
import type { Visit } from '../../model/visit/Visit'

/** Whether an element of each kind is filled in; null for kinds where that can't be told. */
const isFilledIn: Record<ServiceElementUiType, ((value?: ServiceValue) => unknown) | null> = {
  CHECKBOX: (value) => value?.getBoolValue(),
  EMAIL: null,
  IMAGE: null,
  LIST: (value) => value?.getValue(),
  MEDICINELIST: null,
  NUMBER: (value) => value?.getFloatValue(),
  SIGNATURE: null,
  STATUS: null,
  TEXTFIELD: null,
}

/**
 * Whether a service is shown as done; a visit can be ended whatever is filled in. An element that can't be judged counts as open,
 * unless a status of OK comes after it.
 */
export function isServiceComplete(service: Service, visit: Visit): boolean {
  let isComplete = true
  for (const element of service.elements) {
    if (element.get('removed')) continue
    const [value] = visit.getServiceValuesForElementId(element.id!)
    const uiType = element.get('uiType')
    // The back end may know kinds that this version doesn't.
    if (!Object.hasOwn(isFilledIn, uiType)) continue
    const isFilled = isFilledIn[uiType]
    if (!isFilled)
      isComplete =
        uiType === EServiceElementUiTypeStatus && value?.getValue() === EServiceElementStatusValueOk
    else if (!isFilled(value)) return false
  }
  return isComplete
}
