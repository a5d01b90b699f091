import { vl } from '../../common/vl'
import { Medication } from '../../model/medicine/Medication'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import { useLoaded } from '../useLoaded'

/**
 * The entry of the medicine register that a client's medicine was made from, in the version of that time; null when there
 * is none. The phone keeps what it has once read: a version never changes.
 */
export const useRegisterEntry = ({
  medicationId,
  medicationVersionId: version,
}: Pick<MedicineRecord, 'medicationId' | 'medicationVersionId'>) =>
  useLoaded(`${medicationId}/${version}`, async () => {
    if (!medicationId) return null
    const entry = new Medication({ id: medicationId }, { version })
    if (!vl.phoneApp) return entry.fetch()
    // The office goes without the phone's store.
    const { pouchManager } = await import('../../offline/theCache')
    return pouchManager.fetchFromCacheOrHTTP(entry, {}, !version)
  })
