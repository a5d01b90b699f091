export const EServiceElementUiTypeCheckbox = 'CHECKBOX'
/** @public */
export const EServiceElementUiTypeTextfield = 'TEXTFIELD',
  EServiceElementUiTypeList = 'LIST',
  EServiceElementUiTypeNumber = 'NUMBER',
  EServiceElementUiTypeImage = 'IMAGE',
  EServiceElementUiTypeEmail = 'EMAIL'
export const EServiceElementUiTypeStatus = 'STATUS'
/** @public */
export const EServiceElementUiTypeSignature = 'SIGNATURE'
export const EServiceElementUiTypeMedicinelist = 'MEDICINELIST'

/** Values of a STATUS element; any other text is an error message of the back end. */
export const EServiceElementStatusValueOk = 'OK'
export const EServiceElementStatusValueProcessing = 'PROCESSING'

/** Dose slots of a day. @public */
export const EServiceValueMedicineTypeMorning = 'MORNING',
  EServiceValueMedicineTypeAM = 'AM',
  EServiceValueMedicineTypePM = 'PM',
  EServiceValueMedicineTypeEvening = 'EVENING',
  EServiceValueMedicineTypeNight = 'NIGHT'
