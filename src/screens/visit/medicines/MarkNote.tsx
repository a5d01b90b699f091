import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import { useShared } from '../../../ui/useShared'
import type { ListedDose } from './medicineMarks'

/** "Refused: Will try again with her tea." */
export const MarkNote = observer(function MarkNote({ dose: { mark, record } }: { dose: ListedDose }) {
  const codes = useShared('medicationAdministrationCodesCollection')
  if (mark !== 'notGiven') return null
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
