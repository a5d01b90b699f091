import { medicationFormTable } from '../catalogueTables'
import type { Store } from '../store'

/** No screen makes them, so an organisation that begins empty gets them too. */
export function addDosageForms(store: Store, isFinnish: boolean) {
  for (const [english, finnish] of [
    ['Tablet', 'Tabletti'],
    ['Capsule', 'Kapseli'],
    ['Oral solution', 'Oraaliliuos'],
    ['Eye drops', 'Silmätipat'],
    ['Injection', 'Injektioneste'],
    ['Cream', 'Voide'],
  ] as const) {
    const translations = { 'en-US': { value: english }, 'fi-FI': { value: finnish } }
    medicationFormTable(store).insert({ form: isFinnish ? finnish : english, translations })
  }
}
