import { Button, Checkbox, Chip, Group, Input, NumberInput, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import {
  getDateFromModelDateString,
  getDateString,
  getDayAfter,
  getModelDateString,
} from '../../common/dates'
import { request } from '../../common/http'
import { t } from '../../common/texts'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlot } from '../../model/work/WorkSlot'
import { DateField } from '../../ui/dates'
import { ask, Dialog } from '../../ui/dialog'
import { TimeField } from '../../ui/time/TimeField'
import {
  isComplete,
  newWorkingTime,
  readWorkingTime,
  writeWorkingTime,
  type WorkingTime,
} from './workingTime'

interface WorkingTimeDialogProps {
  carerId: number
  /** The working time as it stands on one day, or the day of a new one. */
  opened: WorkSlotRecord | string
  onDone: () => void
  onClose: () => void
}

/** When a carer is to work. A change to a repeating working time holds from a day on: the pay is checked by the weeks before. */
export const WorkingTimeDialog = observer(function WorkingTimeDialog({
  carerId,
  opened,
  onDone,
  onClose,
}: WorkingTimeDialogProps) {
  const slot = typeof opened === 'string' ? undefined : opened
  const isSeries = Boolean(slot?.frequency)
  // A day that has begun may be reported already.
  const hasBegun = isSeries && slot!.slotStartTime! <= now()
  const firstDay = getModelDateString(getDayAfter(now(), hasBegun ? 1 : 0))
  const [time, setTime] = useState(() => {
    if (typeof opened === 'string') return newWorkingTime(opened)
    const stored = readWorkingTime(opened)
    return hasBegun ? { ...stored, day: firstDay } : stored
  })
  const change = (part: Partial<WorkingTime>) => setTime({ ...time, ...part })
  const address = slot && new WorkSlot({ id: slot.rootId ?? slot.id }).url()
  const from = isSeries ? `?from=${getDateFromModelDateString(time.day)!.getTime()}` : ''

  async function save() {
    const record = { nurseId: carerId, ...writeWorkingTime(time, slot) }
    await request(address ? address + from : new WorkSlot().url(), {
      method: address ? 'PUT' : 'POST',
      json: record,
    })
    onDone()
  }

  async function remove() {
    const date = getDateString(getDateFromModelDateString(time.day)!)
    const isDone = await ask({
      title: t(isSeries ? 'people.page.end question' : 'people.page.delete question'),
      text: isSeries ? t('people.page.from', { date }) : date,
      action: t(isSeries ? 'people.page.end' : 'functions.delete'),
      isDangerous: true,
      onAction: () => request(address! + from, { method: 'DELETE' }),
    })
    if (!isDone) return
    onDone()
    onClose()
  }

  return (
    <Dialog
      title={t(slot ? 'people.page.edit working time' : 'people.page.add working time')}
      action={t('functions.save')}
      isActionDisabled={!isComplete(time)}
      onAction={save}
      onClose={onClose}
      otherButtons={
        slot && (
          <Button variant="default" onClick={() => void remove()}>
            {t(isSeries ? 'people.page.end' : 'functions.delete')}
          </Button>
        )
      }
    >
      <Group align="flex-start" gap="md">
        <DateField
          w={200}
          label={t(isSeries ? 'people.page.holds from' : 'visits.date')}
          showDate
          startDate={firstDay}
          value={time.day}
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
      <Checkbox
        label={t('people.page.repeats')}
        checked={time.repeats}
        onChange={({ currentTarget }) => change({ repeats: currentTarget.checked })}
      />
      {time.repeats && (
        <>
          <Input.Wrapper label={t('form.schedule.select days')} labelElement="div">
            <Chip.Group
              multiple
              value={time.weekdays.map(String)}
              onChange={(days) => change({ weekdays: days.map(Number) })}
            >
              <Group gap="xs">
                {([1, 2, 3, 4, 5, 6, 0] as const).map((day) => (
                  <Chip key={day} value={String(day || 7)} aria-label={t(`calendar.weekday_${day}`)}>
                    {t(`calendar.weekday_short_${day}`)}
                  </Chip>
                ))}
              </Group>
            </Chip.Group>
          </Input.Wrapper>
          <Group align="flex-start" gap="md">
            <NumberInput
              label={t('people.page.every weeks')}
              w={160}
              min={1}
              max={52}
              allowDecimal={false}
              value={time.weeks}
              onChange={(weeks) => change({ weeks: Number(weeks) || 1 })}
            />
            <DateField
              label={t('people.page.last day')}
              startDate={time.day}
              value={time.until}
              onChange={(until) => change({ until })}
            />
          </Group>
        </>
      )}
      {isSeries && <Text size="sm">{t('people.page.weeks before stay')}</Text>}
    </Dialog>
  )
})
