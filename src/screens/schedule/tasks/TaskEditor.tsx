import { Button, Stack, TextInput, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { inFinland } from '../../../common/properties'
import { t } from '../../../common/texts'
import { placeLine } from '../../../model/address/addressLine'
import type { Task } from '../../../model/visit/Task'
import { Dialog } from '../../../ui/dialog'
import { Form } from '../../../ui/form'
import { MapAddressSelector, type Place } from '../../../ui/map'
import { showModal } from '../../../ui/regions'
import { useAction } from '../../../ui/useAction'
import { deleteVisit } from '../saving'
import { PlaceLookup } from './PlaceLookup'
import classes from './TaskEditor.module.css'

interface EditorOptions {
  /** A new task already has its carer and planned times. */
  task: Task
  onSaved?: (saved: Task) => void
  onDeleted?: (deleted: Task) => void
}

/** Opens the dialog in which a carer's task gets its name and place. Its times are set in the calendar. */
export function openTaskEditor(options: EditorOptions) {
  const close = showModal(<TaskEditor {...options} onClose={() => close()} />, 'addTaskModal')
}

const location = 'taskType.visitPlannedLocation'
const coordinates = [`${location}.latitude`, `${location}.longitude`] as const

/** The form of a task, with a place that follows the typed address. */
function edit(task: Task) {
  const form = new Form(task)
  const moveTo = (place: Place) => {
    form.set(coordinates[0], place.latitude)
    form.set(coordinates[1], place.longitude)
  }
  return { form, moveTo, lookup: new PlaceLookup(form.draft.get(location), moveTo) }
}

const TaskEditor = observer(function TaskEditor({
  task,
  onSaved,
  onDeleted,
  onClose,
}: EditorOptions & { onClose: () => void }) {
  const [{ form, moveTo, lookup }] = useState(() => edit(task))
  const [isNew] = useState(task.isNew())
  const deletion = useAction(() => deleteVisit(task))
  const place = form.get(location)

  /** When a colleague has moved the pin as well, the one on this screen counts: there is no field at which to ask. */
  function keepPin() {
    const moved = coordinates.filter((path) => form.conflicts.has(path))
    moved.forEach((path) => form.keepMine(path))
    return moved.length > 0
  }

  async function save() {
    lookup.ask(place)
    await lookup.settle()
    if (!(await form.save()) && !(keepPin() && (await form.save()))) return false
    onSaved?.(task)
  }

  async function remove() {
    if (!(await deletion.run())) return
    onDeleted?.(task)
    onClose()
  }

  function addressField(
    name: 'addressRoad' | 'address2' | 'addressPostOffice' | 'addressPostalCode' | 'state',
  ) {
    const { onBlur, ...field } = form.text(`${location}.${name}`)
    const leave = () => {
      onBlur()
      lookup.ask(place)
    }
    return { ...field, onBlur: leave }
  }

  return (
    <Dialog
      title={t('form.schedule.add new task')}
      form={form}
      action={t(isNew ? 'functions.create' : 'functions.save')}
      onAction={save}
      cancel="functions.close"
      isBusy={deletion.isRunning}
      failure={deletion.failure}
      otherButtons={
        !isNew && (
          <Button variant="subtle" color="red" loading={deletion.isRunning} onClick={() => void remove()}>
            {t('functions.delete')}
          </Button>
        )
      }
      onClose={onClose}
    >
      <Stack gap="md">
        <TextInput
          label={t('form.schedule.add new task info')}
          data-autofocus
          {...form.text('taskType.taskName')}
        />
        <Title order={3}>{t('form.location info')}</Title>
        <div className={classes.address}>
          <TextInput label={t('form.addressRoad')} {...addressField('addressRoad')} />
          {!inFinland() && (
            <TextInput aria-label={`${t('form.addressRoad')} 2`} {...addressField('address2')} />
          )}
          <TextInput label={t('form.addressPostOffice')} {...addressField('addressPostOffice')} />
          <TextInput label={t('form.addressPostalCode')} {...addressField('addressPostalCode')} />
          {!inFinland() && <TextInput label={t('form.state')} {...addressField('state')} />}
        </div>
        <MapAddressSelector
          latitude={place?.latitude}
          longitude={place?.longitude}
          markerContent={placeLine(place)}
          onMove={(moved) => {
            lookup.drop()
            moveTo(moved)
          }}
        />
      </Stack>
    </Dialog>
  )
})
