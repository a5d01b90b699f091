export { ClientMedicines as MedicationTab } from './ClientMedicines'
export { ClientEmarView as MedicationRecordTab } from './emar/ClientEmarView'
export { ClientViewMobileMedicines as MobileMedicinesTab } from './ClientViewMobileMedicines'
export { MedicationRegister as MedicationSettings } from './register/MedicationRegister'
