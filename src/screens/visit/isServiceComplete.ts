import { EServiceElementStatusValueOk, EServiceElementUiTypeStatus } from '../../model/service/constants'
import type { Service } from '../../model/service/Service'
import type { ServiceElementUiType } from '../../model/service/ServiceRecord'
import type { ServiceValue } from '../../model/service/ServiceValue'
import type { Visit } from '../../model/visit/Visit'

/** When an element of each kind is filled in. Null: nobody can tell. */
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
 * Whether a service counts as done. It only shows: a visit can be ended whatever is filled in. A state that came back
 * as OK outweighs those before it.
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
