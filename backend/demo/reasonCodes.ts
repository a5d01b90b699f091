import { reasonCodeTable } from '../catalogueTables'
import type { Store } from '../store'

/** Without any no carer can record that a medicine wasn't given, so an organisation that begins empty gets them too. */
export function addReasonCodes(store: Store, isFinnish: boolean, createdAt: string) {
  for (const [code, english, finnish] of [
    ['REF', 'Refused', 'Kieltäytyi'],
    ['ASL', 'Asleep', 'Nukkui'],
    ['OUT', 'Not at home', 'Ei kotona'],
    ['NAU', 'Nausea', 'Pahoinvointi'],
    ['DEL', 'Not delivered', 'Ei toimitettu'],
    ['OTH', 'Other', 'Muu syy'],
  ] as const) {
    const description = isFinnish ? finnish : english
    reasonCodeTable(store).insert({
      code,
      description,
      createdAt,
      updatedAt: createdAt,
      deletedAt: null,
      tenantId: 1,
    })
  }
}
