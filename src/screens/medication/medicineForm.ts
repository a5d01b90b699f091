import { isNotThere } from '../../common/errors'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import { Medicine, MedicineCollection } from '../../model/medicine/Medicine'
import { medicineSlots, type MedicineRecord } from '../../model/medicine/MedicineRecord'
import { Form } from '../../ui/form'

export class GoneError extends Error {}

export const longest = { dosageInstructions: 50, additionalInfo: 250 }

/** The form of one of a client's medicines. */
export function openForm(medicine: Medicine, clientId: number) {
  const form: Form<Medicine> = new Form(medicine, {
    longest,
    async read() {
      const present = await readAfresh(medicine, clientId)
      askAboutMovedDoses(form, present.attributes)
      return present
    },
  })
  return form
}

async function readAfresh({ id }: Medicine, clientId: number) {
  // Other back ends can only read the whole list.
  if (!isPropertyEnabled(EPropertyKnowsContract)) {
    const stored = (await new MedicineCollection({ clientId }).fetch()).get(id)
    if (!stored) throw new GoneError()
    return stored
  }
  try {
    return await new Medicine({ id }).fetch()
  } catch (error) {
    throw isNotThere(error) ? new GoneError() : error
  }
}

/** The fields that together say how much is taken when. */
const dosage = [...medicineSlots, 'dosageInstructions', 'separateInstructions'] as const

/**
 * If two users each moved a dose to another time of day, it would be given twice. So if a colleague has changed the
 * dosage too, the user has to confirm each of their own changes to it.
 */
function askAboutMovedDoses(form: Form<Medicine>, theirs: MedicineRecord) {
  const differ = (one: MedicineRecord, other: MedicineRecord) =>
    dosage.filter((name) => (one[name] || null) !== (other[name] || null))
  if (!differ(form.baseUnder(theirs), theirs).length) return
  for (const name of differ(form.draft.attributes, theirs))
    if (form.isChanged(name)) form.conflicts.set(name, theirs[name])
}
