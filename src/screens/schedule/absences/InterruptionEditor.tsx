import { Button, TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import { Interruption } from '../../../model/interruption/Interruption'
import { InterruptionCollection } from '../../../model/interruption/InterruptionCollection'
import type { InterruptionRecord } from '../../../model/interruption/InterruptionRecord'
import { changeListOf } from '../../../model/listOf'
import type { Model } from '../../../model/Model'
import type { Nurse } from '../../../model/user/Nurse'
import { DateField } from '../../../ui/dates'
import { Dialog } from '../../../ui/dialog'
import { fieldMark } from '../../../ui/fieldMark'
import { showModal } from '../../../ui/regions'
import { DropDownPicker } from '../../../ui/select'
import { getTimeChoices, readTime } from '../../../ui/time/times'
import { showSuccess } from '../../../ui/toasts'
import { ClashingVisits } from './ClashingVisits'
import { InterruptionEditing, type TimeField } from './InterruptionEditing'
import classes from './InterruptionEditor.module.css'

interface EditorOptions {
  /** The client or carer whose absence it is. Their list of absences is updated when it is saved. */
  client?: Client
  nurse?: Nurse
  /** The absence to change. A new one may have its start (`{ startTime }`), which otherwise is this morning. */
  interruption?: Partial<InterruptionRecord>
  onSaved?: (saved: Interruption) => void
  onDeleted?: (deleted: Interruption) => void
}

/** Opens the dialog in which an absence of a client or a carer is added, changed or deleted. */
export function openInterruptionEditor({ client, nurse, interruption, onSaved, onDeleted }: EditorOptions) {
  const owner = (client ?? nurse) as unknown as Model<{ interruptions: InterruptionRecord[] }>
  const absence = new Interruption(interruption, { clientId: client?.id, nurseId: nurse?.id })
  if (absence.isNew() && !interruption?.startTime)
    absence.set('startTime', new Date(absence.getStartTime()!).setHours(8, 0, 0, 0))

  /** The owner's record needn't be saved for this: the back end keeps the list. */
  function changeList(change: (list: InterruptionCollection) => void) {
    const interruptions = changeListOf(InterruptionCollection, owner.get('interruptions'), change)
    owner.set({ interruptions }, { fromBackend: true })
  }

  const editing = new InterruptionEditing(absence, {
    onSaved: (saved) => {
      changeList((list) => list.add(saved.toJSON(), { merge: true }))
      // The absence may be on days that aren't on the screen.
      showSuccess(t('general.save successful'))
      onSaved?.(saved)
    },
    onDeleted: (deleted) => {
      changeList((list) => list.remove(list.filter(({ id }) => id === deleted.id)))
      onDeleted?.(deleted)
    },
  })
  const name = client
    ? vl.clientCollection?.getDistinctName(client)
    : nurse && vl.nurseCollection?.getDistinctName(nurse)
  const close = showModal(
    <InterruptionEditor editing={editing} name={name} onClose={() => close()} />,
    'interruptionEditView',
  )
}

function titleOf(isNew: boolean, name = '') {
  if (!name) return t('interruptions.interruption')
  return t(isNew ? 'interruptions.new interruption for' : 'interruptions.interruption for', { name })
}

interface InterruptionEditorProps {
  editing: InterruptionEditing
  name?: string
  onClose: () => void
}

const InterruptionEditor = observer(function InterruptionEditor({
  editing,
  name,
  onClose,
}: InterruptionEditorProps) {
  const { form, clash, activity } = editing
  // The title stays what it was when the absence gets its id.
  const [isNew] = useState(editing.absence.isNew())
  const canDelete = !isNew && !editing.hasClashed
  return (
    <Dialog
      title={titleOf(isNew, name)}
      size={640}
      form={form}
      action={clash ? undefined : t('functions.save')}
      onAction={editing.save}
      isActionDisabled={editing.isReversed}
      cancel="functions.cancel"
      closeOnClickOutside={false}
      isBusy={activity !== null}
      failure={editing.failure}
      otherButtons={
        canDelete && (
          <Button
            variant="subtle"
            color="red"
            loading={activity === 'delete'}
            disabled={activity !== null}
            onClick={() => void editing.delete().then((isDone) => isDone && onClose())}
          >
            {t('functions.delete')}
          </Button>
        )
      }
      onClose={onClose}
    >
      <TextInput label={t('form.description')} data-autofocus {...form.text('description')} />
      <div className={classes.times}>
        <MomentField editing={editing} field="startTime" label={t('interruptions.start time')} />
        <MomentField editing={editing} field="endTime" label={t('interruptions.end time')} />
      </div>
      {clash && <ClashingVisits editing={editing} clash={clash} onDone={onClose} />}
    </Dialog>
  )
})

const showMoment = (value: unknown) => (typeof value === 'number' ? getDateShortTimeString(value) : '-')

interface MomentFieldProps {
  editing: InterruptionEditing
  field: TimeField
  label: string
}

/** A day, and beside it the time of day in half hours. */
const MomentField = observer(function MomentField({ editing, field, label }: MomentFieldProps) {
  const time = editing.getClockTime(field)
  const choices = getTimeChoices(30).map((choice) => choice.time)
  // A stored time with other minutes is kept until another one is chosen.
  const times = choices.includes(time) ? choices : [...choices, time].sort()
  const error = field === 'endTime' && editing.isReversed
  return (
    <div className={classes.moment}>
      <DateField
        label={label}
        {...editing.form.field(field, { show: showMoment })}
        {...(error && fieldMark({ error: t('clients.serviceInformation.service end after start') }))}
        value={editing.getDay(field)}
        onChange={(day) => editing.setDay(field, day)}
      />
      <DropDownPicker
        className={classes.time}
        aria-label={`${label}: ${t('general.time')}`}
        collection={times.map((id) => ({ id }))}
        optionFormatter={({ id }) => id}
        // "11" and "1130" are times as well.
        findBy={(typed) => (choice) => choice === readTime(typed)}
        explain={(typed) =>
          readTime(typed) ? t('validation.choose a half hour') : t('validation.enter a valid time')
        }
        value={time}
        onChange={(chosen) => editing.setClockTime(field, chosen)}
      />
    </div>
  )
})
