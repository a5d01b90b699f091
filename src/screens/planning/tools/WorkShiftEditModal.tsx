import { Anchor, Button, CloseButton, Group, Text } from '@mantine/core'
import { IconInfoCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { errorToastLines } from '../../../common/errors'
import { getShortTimeString } from '../../../common/dates'
import { trackFailedAction } from '../../../common/errorReports'
import { t } from '../../../common/texts'
import type { WorkSlot } from '../../../model/work/WorkSlot'
import { NewWorkingTime } from '../../../ui/people'
import { TimeField } from '../../../ui/time/TimeField'
import { showError } from '../../../ui/toasts'
import type { Board } from '../Board'
import { saveShift } from './saveShift'
import classes from './WorkShiftEditModal.module.css'

const midnight = '00:00'

interface WorkShiftEditModalProps {
  board: Board
  /** A copy of the shift, or a new one with its carer and times. */
  model: WorkSlot
  onClose: () => void
}

/**
 * Edits a carer's work shift of one day on the board. A saved shift appears on the board even if the editor has been closed
 * meanwhile.
 */
export const WorkShiftEditModal = observer(function WorkShiftEditModal({
  board,
  model,
  onClose,
}: WorkShiftEditModalProps) {
  const isNew = model.id === null && !model.get('rootId')
  // A shift that belongs to a series can't be edited here: other days would change with it.
  const isRecurring = model.isRecurring() || !!model.get('rootId')
  const [times, setTimes] = useState(() => ({
    start: getShortTimeString(model.getStartTime()!),
    end: getShortTimeString(model.getEndTime()!),
  }))
  const [isChanged, setChanged] = useState(isNew)
  const [isSaving, setSaving] = useState(false)
  const [added] = useState(() => new NewWorkingTime())

  function change(next: Partial<typeof times>) {
    setTimes({ ...times, ...next })
    setChanged(true)
  }

  async function save() {
    setSaving(true)
    try {
      if (await saveShift(board, model, times, added)) onClose()
      else setSaving(false)
    } catch (error) {
      trackFailedAction(error)
      for (const line of errorToastLines(error)) showError(line)
      setSaving(false)
    }
  }

  return (
    <form
      className={classes.panel}
      onSubmit={(event) => {
        event.preventDefault()
        event.stopPropagation()
        const unread = event.currentTarget.querySelector<HTMLInputElement>('[data-unread]')
        if (unread) unread.focus()
        else if (isChanged && !isSaving) void save()
      }}
    >
      <Group justify="space-between" wrap="nowrap">
        <Text fw={650}>{t(isNew ? 'nurses.actions.add workshift' : 'nurses.actions.edit workshift')}</Text>
        <CloseButton size="sm" aria-label={t('functions.close')} onClick={onClose} />
      </Group>
      <div className={classes.times}>
        <TimeField
          name="slotStart"
          aria-label={t('visits.start time')}
          leftSection={null}
          value={times.start}
          disabled={isRecurring}
          onChange={(time) => change({ start: time ?? midnight })}
        />
        -
        <TimeField
          name="slotEnd"
          aria-label={t('visits.end time')}
          leftSection={null}
          value={times.end}
          start={times.start}
          disabled={isRecurring}
          onChange={(time) => change({ end: time ?? midnight })}
        />
        {!isRecurring && (
          <Button type="submit" loading={isSaving} disabled={!isChanged || times.start === times.end}>
            {t('functions.save')}
          </Button>
        )}
      </div>
      {isRecurring && (
        <Text size="xs" className={classes.info}>
          <IconInfoCircle size={16} />
          <span>
            {t('nurses.workshifts.recurring workshift cannot be edited here')}{' '}
            <Anchor inherit href={`#people/carers/${model.get('nurseId')}/schedule`}>
              {t('nurses.actions.show work shift calendar')}
            </Anchor>
            .
          </span>
        </Text>
      )}
    </form>
  )
})
