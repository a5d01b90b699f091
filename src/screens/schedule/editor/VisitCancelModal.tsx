import { Group, Select, Text } from '@mantine/core'
import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { cancellationReasons, type CancellationReason } from '../../../model/visit/VisitRecord'
import { Dialog } from '../../../ui/dialog'
import { LimitedTextarea } from '../../../ui/TextCounter'

interface VisitCancelModalProps {
  onCancelVisit: (reason: CancellationReason, notes: string) => Promise<unknown>
  onClose: () => void
}

/** Asks why a visit is cancelled. */
export const VisitCancelModal = observer(function VisitCancelModal({
  onCancelVisit,
  onClose,
}: VisitCancelModalProps) {
  const [reason, setReason] = useState<CancellationReason | ''>('')
  const [notes, setNotes] = useState('')
  return (
    <Dialog
      title={t('visits.cancellation.cancel')}
      cancel="functions.close"
      action={t('visits.cancellation.cancel')}
      hasTyped={notes !== ''}
      isActionDisabled={!reason}
      onAction={() => reason && onCancelVisit(reason, notes)}
      onClose={onClose}
    >
      <Select
        label={t('visits.cancellation.cancellationReason.label')}
        required
        maxDropdownHeight={320}
        data={[
          { value: '', label: t('form.select one') },
          ...cancellationReasons.map((value) => ({
            value,
            label: t(`visits.cancellation.cancellationReason.${value}`),
          })),
        ]}
        value={reason}
        onChange={(chosen) => setReason(chosen ?? '')}
      />
      <LimitedTextarea
        label={t('visits.cancellation.notes')}
        placeholder={t('placeholders.enter text')}
        minRows={5}
        maxLength={1000}
        isCut
        value={notes}
        onChange={setNotes}
      />
      <Group gap="xs" wrap="nowrap">
        <IconExclamationCircle size={18} />
        <Text>{t('visits.cancellation.cancellation info')}</Text>
      </Group>
    </Dialog>
  )
})
