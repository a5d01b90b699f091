import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { ServiceValueMedicineRecord } from '../../../model/service/ServiceRecord'
import { useShared } from '../../../ui/useShared'
import { getMark } from './medicineMarks'

/** "Refused: Will try again with her tea." */
export const MarkNote = observer(function MarkNote({
  record,
}: {
  record: ServiceValueMedicineRecord | undefined
}) {
  const codes = useShared('medicationAdministrationCodesCollection')
  if (getMark(record) !== 'notGiven') return null
  const { medicineAdministrationErrorCodeId: id, notes } = record!
  const isLoading = !codes.data && codes.isLoading
  const reason = codes.data?.[0].get(id)?.getDescription()
  return (
    <div>
      <strong>
        {reason ?? t(isLoading ? 'general.loading' : 'clients.medicines.administration.reason fetch failed')}
        {notes && ':'}
      </strong>{' '}
      {notes}
    </div>
  )
})
