export { DoseField } from './DoseField'
export { getDosageText, getDoseAndRepetition, getRepetition } from './doseAndRepetition'
export { dosesOf, getCountText, getDoseText, groupBySlot, type Dose } from './dosesOf'
export { IngredientListView } from './IngredientListView'
export {
  getMedicineName,
  getNameWithStrength,
  getPeriod,
  MedicineStart,
  MedicineText,
  useRegisterEntry,
} from './MedicineText'
