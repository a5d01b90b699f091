import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Task } from '../../model/visit/Task'
import { ActionPage, ActionSection } from '../../ui/actionPage'
import { Creation } from './Creation'
import { getFirstTimes, type PlannedTimes } from './plannedTimes'
import { PlannedTimesInput } from './PlannedTimesInput'

declare module '../../common/screenProps' {
  interface ScreenProps {
    /** The shown day, in milliseconds since the epoch. */
    eventCreate: { defaultDate: string | undefined }
  }
}

/** A carer plans something without a client: a meeting, a training. */
const EventCreateNurseView = observer(function EventCreateNurseView({
  defaultDate,
}: ScreenProps['eventCreate']) {
  const [creation] = useState(() => new Creation<{ times: PlannedTimes; name: string }>())
  const [{ times, name }, setTyped] = useState(
    () => creation.typed ?? { times: getFirstTimes(Number(defaultDate) || undefined), name: '' },
  )

  useEffect(() => () => creation.leave(), [creation])

  function change(values: Partial<NonNullable<typeof creation.typed>>) {
    const typed = { times, name, ...values }
    setTyped(typed)
    creation.keep(typed)
    creation.clear()
  }

  /** The back end may accept an event without a name. */
  async function send() {
    const task = new Task({ ...times, ...creation.mark, nurse_id: vl.user.id })
    if (name) task.set('taskType.taskName', name)
    return task.save()
  }

  return (
    <ActionPage
      title={t('visits.new event')}
      action={t('functions.create')}
      onAction={() => creation.run(times, send)}
      isRunning={creation.isRunning}
      failure={creation.failure}
      onClose={() => void vl.router?.navigate('#', { trigger: true })}
    >
      <ActionSection>
        <TextInput
          label={t('form.schedule.add new task info')}
          autoComplete="off"
          value={name}
          onChange={(event) => change({ name: event.currentTarget.value })}
        />
        <PlannedTimesInput times={times} onChange={(next) => change({ times: next })} />
      </ActionSection>
    </ActionPage>
  )
})

export default EventCreateNurseView
