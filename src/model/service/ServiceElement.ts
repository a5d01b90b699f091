import { localizedName } from '../../common/localizedName'
import { Model } from '../Model'
import type { ServiceElementRecord, ServiceElementUiType } from './ServiceRecord'

const typeKeys = {
  CHECKBOX: 'uiTypeCheckbox',
  TEXTFIELD: 'uiTypeTextField',
  LIST: 'uiTypeList',
  NUMBER: 'uiTypeNumber',
  IMAGE: 'uiTypeImage',
  EMAIL: 'uiTypeEmail',
  STATUS: 'uiTypeStatus',
  SIGNATURE: 'uiTypeSignature',
  MEDICINELIST: 'uiTypeMedicinelist',
} as const satisfies Record<ServiceElementUiType, string>

export const getElementName = (element: Pick<ServiceElementRecord, 'uiLabelFI' | 'uiLabelEN'>) =>
  localizedName(element.uiLabelFI, element.uiLabelEN)

/** Whether the element is a number with bounds and a unit, which graphs show and reports add up. */
export const isMeasured = (uiType: ServiceElementUiType) => uiType === 'NUMBER'

/** One input of a service on the visit screen. */
export class ServiceElement extends Model<ServiceElementRecord> {
  protected override defaults(): ServiceElementRecord {
    return {
      id: null,
      uiLabelFI: '',
      uiLabelEN: '',
      uiType: 'TEXTFIELD',
      minValue: 0,
      maxValue: 100,
      defaultValue: 50,
      unit: null,
      decimalAmount: 0,
      elementPriority: 0,
    }
  }

  getLocalizedName() {
    return getElementName(this.attributes)
  }

  /** The text key of the element's type. Undefined for a type that this version doesn't know. */
  getTypeLocalizationKey() {
    const key = typeKeys[this.attributes.uiType] as (typeof typeKeys)[ServiceElementUiType] | undefined
    return key && (`services.elements.${key}` as const)
  }
}
