import { medicationFormTable, reasonCodeTable } from './catalogueTables'
import type { Store } from './store'

/** No screen can create these. */
const dosageForms = [
  { en: 'Tablet', fi: 'Tabletti' },
  { en: 'Capsule', fi: 'Kapseli' },
  { en: 'Oral solution', fi: 'Oraaliliuos' },
  { en: 'Eye drops', fi: 'Silmätipat' },
  { en: 'Injection', fi: 'Injektioneste' },
  { en: 'Cream', fi: 'Voide' },
]

/** Without these, no carer can record that a medicine wasn't given. */
const reasonCodes = [
  { code: 'REF', en: 'Refused', fi: 'Kieltäytyi' },
  { code: 'ASL', en: 'Asleep', fi: 'Nukkui' },
  { code: 'OUT', en: 'Not at home', fi: 'Ei kotona' },
  { code: 'NAU', en: 'Nausea', fi: 'Pahoinvointi' },
  { code: 'DEL', en: 'Not delivered', fi: 'Ei toimitettu' },
  { code: 'OTH', en: 'Other', fi: 'Muu syy' },
]

const languageOf = (country: string) => (country === 'FI' ? 'fi' : 'en')

/** Adds what carers need from the first day, even in an organisation that starts empty. */
export function addStartingLists(store: Store, country: string, began: number) {
  const language = languageOf(country)
  for (const { en, fi } of dosageForms) {
    const translations = { 'en-US': { value: en }, 'fi-FI': { value: fi } }
    medicationFormTable(store).insert({ form: { en, fi }[language], translations })
  }
  const createdAt = new Date(began).toISOString()
  for (const { code, [language]: description } of reasonCodes) {
    const times = { createdAt, updatedAt: createdAt, deletedAt: null }
    reasonCodeTable(store).insert({ code, description, ...times, tenantId: 1 })
  }
}

/** Translates the lists, since the country is often chosen later. What the office has written itself stays. */
export function translateStartingLists(store: Store, country: string) {
  const language = languageOf(country)
  const inLanguage = (list: { en: string; fi: string }[], text: string) =>
    list.find(({ en, fi }) => en === text || fi === text)?.[language] ?? text
  const [forms, reasons] = [medicationFormTable(store), reasonCodeTable(store)]
  for (const form of forms.all()) forms.update({ ...form, form: inLanguage(dosageForms, form.form) })
  for (const reason of reasons.all())
    reasons.update({ ...reason, description: inLanguage(reasonCodes, reason.description) })
}
