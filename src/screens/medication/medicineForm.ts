import { isNotThere } from '../../common/errors'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import { Medicine, MedicineCollection } from '../../model/medicine/Medicine'
import { medicineSlots, type MedicineRecord } from '../../model/medicine/MedicineRecord'
import { Form } from '../../ui/form'

export class GoneError extends Error {}

export const longest = { dosageInstructions: 50, additionalInfo: 250 }

/** The fields that together say how much is taken when. */
const dosage = [...medicineSlots, 'dosageInstructions', 'separateInstructions'] as const

const differ = (one: MedicineRecord, other: MedicineRecord) => (name: (typeof dosage)[number]) =>
  (one[name] || null) !== (other[name] || null)

class MedicineForm extends Form<Medicine> {
  /**
   * If two users each moved a dose to another time of day, it would be given twice. So if a colleague has changed the
   * dosage too, the user has to confirm each of their own changes to it.
   */
  protected override merge(base: MedicineRecord, mine: MedicineRecord, theirs: MedicineRecord) {
    const { merged, conflicts } = super.merge(base, mine, theirs)
    if (!dosage.some(differ(base, theirs))) return { merged, conflicts }
    const own = dosage.filter(differ(base, mine)).filter(differ(mine, theirs))
    return { merged, conflicts: [...conflicts, ...own.map((path) => ({ path, theirs: theirs[path] }))] }
  }
}

/** The form of one of a client's medicines. */
export const openForm = (medicine: Medicine, clientId: number) =>
  new MedicineForm(medicine, { longest, read: () => readAfresh(medicine, clientId) })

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
