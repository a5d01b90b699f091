import { Button, Checkbox, Group, SegmentedControl, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import { getDateString, getDayAfter, getModelDateString, onCompanyClock } from '../../common/dates'
import { isNotThere } from '../../common/errors'
import { t } from '../../common/texts'
import { EVisitAllFollowing, EVisitOnlyThis } from '../../model/visit/constants'
import type { SeriesScope } from '../../model/visit/VisitRecord'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { DateField } from '../../ui/dates'
import { ask, Dialog } from '../../ui/dialog'
import { NewWorkingTime } from '../../ui/people'
import { TimeField } from '../../ui/time/TimeField'
import { RepetitionFields } from './RepetitionFields'
import { deleteWorkingTime, storeWorkingTime } from './storeWorkingTime'
import {
  getChanges,
  getMoment,
  isComplete,
  newWorkingTime,
  readWorkingTime,
  writeWorkingTime,
  type WorkingTime,
} from './workingTime'

interface WorkingTimeDialogProps {
  carerId: number
  /** The working time on one day, or the day of a new one. */
  opened: WorkSlotRecord | string
  onDone: () => void
  onClose: () => void
}

/**
 * Plans when a carer works. A repeated working time changes for one day, or from a day on: earlier days stay, because
 * pay is checked against them.
 */
export const WorkingTimeDialog = observer(function WorkingTimeDialog({
  carerId,
  opened,
  onDone,
  onClose,
}: WorkingTimeDialogProps) {
  const slot = typeof opened === 'string' ? undefined : opened
  const isSeries = Boolean(slot?.frequency)
  const [before] = useState(() => (slot ? readWorkingTime(slot) : newWorkingTime(opened as string)))
  const [time, setTime] = useState(before)
  const change = (part: Partial<WorkingTime>) => setTime({ ...time, ...part })

  const [scope, setScope] = useState<SeriesScope>(EVisitOnlyThis)
  /** Whether a repeated working time changes from a day on. */
  const isFollowing = scope === EVisitAllFollowing
  const isOneDay = isSeries && !isFollowing
  // A day that has begun may already be reported.
  const hasBegun = isFollowing && slot!.slotStartTime! <= now()
  const firstDay = getModelDateString(getDayAfter(onCompanyClock(now()), hasBegun ? 1 : 0))
  const day = time.day < firstDay ? firstDay : time.day
  const shown = { ...time, day: isOneDay ? before.day : day, repeats: time.repeats && !isOneDay }

  const id = slot ? (slot.rootId ?? slot.id) : null
  const [added] = useState(() => new NewWorkingTime())
  const from = getMoment(before, isFollowing ? shown.day : before.day)
  const query: Record<string, string> = slot ? { from: String(from), updateRecurrence: scope } : {}
  const [isGone, setGone] = useState(false)

  async function save() {
    const json = slot
      ? getChanges(before, { ...time, day: shown.day }, slot, !isFollowing)
      : { nurseId: carerId, ...writeWorkingTime(shown) }
    try {
      const isSaved = await storeWorkingTime(id, query, json, added)
      if (isSaved) onDone()
      return isSaved
    } catch (error) {
      if (!isNotThere(error)) throw error
      setGone(true)
      onDone()
      return false
    }
  }

  async function remove() {
    const date = getDateString(onCompanyClock(from))
    const isDone = await ask({
      title: t(isFollowing ? 'people.page.end question' : 'people.page.delete question'),
      text: isFollowing ? t('people.page.from', { date }) : date,
      action: t(isFollowing ? 'people.page.end' : 'functions.delete'),
      isDangerous: true,
      onAction: () => deleteWorkingTime(id, query),
    })
    if (!isDone) return
    onDone()
    onClose()
  }

  return (
    <Dialog
      title={t(slot ? 'people.page.edit working time' : 'people.page.add working time')}
      action={t('functions.save')}
      isActionDisabled={!isComplete(shown)}
      hasTyped={time !== before}
      onAction={save}
      failure={isGone && t('form.colleague deleted')}
      onClose={onClose}
      otherButtons={
        slot && (
          <Button variant="default" onClick={() => void remove()}>
            {t(isFollowing ? 'people.page.end' : 'functions.delete')}
          </Button>
        )
      }
    >
      {isSeries && (
        <SegmentedControl<SeriesScope>
          value={scope}
          onChange={setScope}
          data={[
            { value: EVisitOnlyThis, label: t('people.page.only this day') },
            { value: EVisitAllFollowing, label: t('people.page.from this day on') },
          ]}
        />
      )}
      <Group align="flex-start" gap="md">
        <DateField
          w={200}
          label={t(isFollowing ? 'people.page.holds from' : 'visits.date')}
          showDate
          disabled={isOneDay}
          startDate={firstDay}
          value={shown.day}
          onChange={(day) => day && change({ day })}
        />
        <TimeField
          w={130}
          label={t('visits.start time')}
          value={time.start}
          onChange={(start) => change({ start })}
        />
        <TimeField
          w={130}
          label={t('visits.end time')}
          start={time.start}
          value={time.end}
          onChange={(end) => change({ end })}
        />
      </Group>
      {!isSeries && (
        <Checkbox
          label={t('people.page.repeats')}
          checked={time.repeats}
          onChange={({ currentTarget }) => change({ repeats: currentTarget.checked })}
        />
      )}
      {shown.repeats && <RepetitionFields time={shown} onChange={change} />}
      {isFollowing && <Text size="sm">{t('people.page.weeks before stay')}</Text>}
    </Dialog>
  )
})
