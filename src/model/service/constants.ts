/** Kinds of service elements. */
export const EServiceElementUiTypeCheckbox = 'CHECKBOX'
export const EServiceElementUiTypeTextfield = 'TEXTFIELD'
export const EServiceElementUiTypeList = 'LIST'
export const EServiceElementUiTypeNumber = 'NUMBER'
export const EServiceElementUiTypeImage = 'IMAGE'
export const EServiceElementUiTypeEmail = 'EMAIL'
export const EServiceElementUiTypeStatus = 'STATUS'
export const EServiceElementUiTypeSignature = 'SIGNATURE'
export const EServiceElementUiTypeMedicinelist = 'MEDICINELIST'

/** Values of a STATUS element; any other text is an error message of the back end. */
export const EServiceElementStatusValueOk = 'OK'
export const EServiceElementStatusValueProcessing = 'PROCESSING'

/** Dose slots of a day. */
export const EServiceValueMedicineTypeMorning = 'MORNING'
export const EServiceValueMedicineTypeAM = 'AM'
export const EServiceValueMedicineTypePM = 'PM'
export const EServiceValueMedicineTypeEvening = 'EVENING'
export const EServiceValueMedicineTypeNight = 'NIGHT'
