import { Text, Textarea } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { t } from '../../../common/texts'
import { Dialog } from '../../../ui/dialog'
import { Loadable } from '../../../ui/Loadable'
import { useShared } from '../../../ui/useShared'
import { ReasonList } from './ReasonList'

const longestNotes = 1000

interface MedicineNotGivenReasonModalProps {
  /** The medicine's name and strength. */
  title: string
  /** The client, time and amount of the dose, so that the carer doesn't mark the wrong one. */
  dose: ReactNode
  medicineAdministrationErrorCodeId: number | null
  notes: string
  onReport: (reasonId: number, notes: string) => void
  onClose: () => void
}

/** Asks why a medicine was not given. Nothing changes until the carer saves. */
export const MedicineNotGivenReasonModal = observer(function MedicineNotGivenReasonModal(
  props: MedicineNotGivenReasonModalProps,
) {
  const codes = useShared('medicationAdministrationCodesCollection')
  const [reasonId, setReasonId] = useState(props.medicineAdministrationErrorCodeId)
  const [notes, setNotes] = useState(props.notes)
  return (
    <Dialog
      title={
        <>
          {props.title}
          <Text c="dimmed">{props.dose}</Text>
        </>
      }
      action={t('functions.save')}
      cancel="functions.close"
      hasTyped={notes !== props.notes}
      isActionDisabled={reasonId === null}
      onAction={() => props.onReport(reasonId!, notes)}
      onClose={props.onClose}
    >
      {/* Reasons that are stored on the device serve as well as fresh ones. */}
      <Loadable of={{ ...codes, error: codes.data ? undefined : codes.error }}>
        {([reasons]) => <ReasonList reasons={reasons} value={reasonId} onChange={setReasonId} />}
      </Loadable>
      <Textarea
        mt="md"
        label={t('clients.medicines.administration.not given reason notes')}
        placeholder={t('placeholders.enter text')}
        rows={5}
        maxLength={longestNotes}
        value={notes}
        onChange={(event) => setNotes(event.currentTarget.value)}
      />
    </Dialog>
  )
})
