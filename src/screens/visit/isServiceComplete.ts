import {
  EServiceElementStatusValueOk,
  EServiceElementUiTypeCheckbox,
  EServiceElementUiTypeEmail,
  EServiceElementUiTypeImage,
  EServiceElementUiTypeList,
  EServiceElementUiTypeMedicinelist,
  EServiceElementUiTypeNumber,
  EServiceElementUiTypeSignature,
  EServiceElementUiTypeStatus,
  EServiceElementUiTypeTextfield,
} from '../../model/service/constants'
import type { Service } from '../../model/service/Service'
import type { Visit } from '../../model/visit/Visit'

/**
 * Whether a service counts as done. It only shows: a visit can be ended whatever is filled in. Nobody can tell when a
 * text or a photograph is complete; a state that came back as OK outweighs those before it.
 */
export function isServiceComplete(service: Service, visit: Visit): boolean {
  let isComplete = true
  for (const element of service.elements) {
    const [value] = visit.getServiceValuesForElementId(element.id!)
    switch (element.get('uiType')) {
      case EServiceElementUiTypeCheckbox:
        if (!value?.getBoolValue()) return false
        break
      case EServiceElementUiTypeNumber:
        if (!value?.getFloatValue()) return false
        break
      case EServiceElementUiTypeList:
        if (!value?.getValue()) return false
        break
      case EServiceElementUiTypeStatus:
        isComplete = value?.getValue() === EServiceElementStatusValueOk
        break
      case EServiceElementUiTypeTextfield:
      case EServiceElementUiTypeImage:
      case EServiceElementUiTypeEmail:
      case EServiceElementUiTypeMedicinelist:
      case EServiceElementUiTypeSignature:
        isComplete = false
    }
  }
  return isComplete
}
