import type { ComponentType } from 'react'
import type { ServiceElementUiType } from '../../../model/service/ServiceRecord'
import type { ElementRowProps } from './elementRow'
import { ServiceElementRow } from './ServiceElementRow'
import { ServiceElementRow_Checkbox } from './ServiceElementRow_Checkbox'
import { ServiceElementRow_Email } from './ServiceElementRow_Email'
import { ServiceElementRow_Image } from './ServiceElementRow_Image'
import { ServiceElementRow_List } from './ServiceElementRow_List'
import { ServiceElementRow_MedicineList } from './ServiceElementRow_MedicineList'
import { ServiceElementRow_Number } from './ServiceElementRow_Number'
import { ServiceElementRow_Signature } from './ServiceElementRow_Signature'
import { ServiceElementRow_Status } from './ServiceElementRow_Status'
import { ServiceElementRow_Textfield } from './ServiceElementRow_Textfield'

/** The row of each kind of element; null leaves its elements out. */
const rows: Record<ServiceElementUiType, ComponentType<ElementRowProps> | null> = {
  CHECKBOX: ServiceElementRow_Checkbox,
  EMAIL: ServiceElementRow_Email,
  IMAGE: ServiceElementRow_Image,
  LIST: ServiceElementRow_List,
  MEDICINELIST: ServiceElementRow_MedicineList,
  NUMBER: ServiceElementRow_Number,
  SIGNATURE: ServiceElementRow_Signature,
  STATUS: ServiceElementRow_Status,
  TEXTFIELD: ServiceElementRow_Textfield,
}

export const getElementRow = (uiType: string) =>
  Object.hasOwn(rows, uiType) ? rows[uiType as ServiceElementUiType] : ServiceElementRow
