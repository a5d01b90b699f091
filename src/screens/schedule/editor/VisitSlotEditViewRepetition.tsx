import { Chip, Group, Input, Select, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateEnd, getDateString, getShortTimeString } from '../../../common/dates'
import { getNextInstanceStartAndEndForSeries } from '../../../common/occurrences'
import { t } from '../../../common/texts'
import { AlertArea } from '../../../ui/AlertArea'
import { DateTimeField } from '../../../ui/dates'
import { DropDownPicker } from '../../../ui/select'
import { useLoaded } from '../../../ui/useLoaded'
import { periods, readRepetition, repetitionInWords, writeRepetition, type Repetition } from './repetition'
import { seriesEndPath, type VisitEditing } from './VisitEditing'

const frequencyPath = 'recurrenceInfo.recurrence.frequency'

/** Ends are set to the minute: the picker has no seconds. */
const withoutSeconds = (moment: Date) => new Date(moment).setSeconds(0, 0)

/** Whether and how a visit repeats, from when, and until when. */
export const VisitSlotEditViewRepetition = observer(function VisitSlotEditViewRepetition({
  editing,
}: {
  editing: VisitEditing
}) {
  const { form, times } = editing
  const frequency = form.get(frequencyPath)
  const end = form.get(seriesEndPath) ?? null
  const seriesId = form.get('recurrenceInfo.recurrence.id')
  // Different choices can lead to the same text. The user's choice stays as long as it matches what the visit has.
  const [chosen, setChosen] = useState<Repetition | null>(null)
  const repetition =
    chosen && writeRepetition(chosen) === (frequency || null)
      ? chosen
      : readRepetition(frequency, times.slotStartTime)
  const { mode } = repetition

  function change(part: Partial<Repetition>) {
    const next = { ...repetition, ...part }
    setChosen(next)
    form.set(frequencyPath, writeRepetition(next))
  }

  const seriesStart =
    seriesId === null
      ? (form.get('plannedStartTime') ?? times.slotStartTime)
      : (form.get('recurrenceInfo.recurrence.seriesStartTime') ?? times.slotStartTime)

  return (
    <>
      <Select
        label={t('form.schedule.series')}
        w={240}
        {...form.field(frequencyPath, { show: (value) => repetitionInWords(value as string | null) })}
        data={[
          { value: 'noFreq', label: t('form.schedule.no repeat') },
          { value: 'selectDays', label: t('form.schedule.select days') },
          { value: 'customFreq', label: t('form.schedule.custom frequency') },
        ]}
        value={mode}
        onChange={(value) => value && change({ mode: value })}
      />
      {mode === 'selectDays' && (
        <>
          <Input.Wrapper label={t('form.schedule.select days')}>
            <Chip.Group
              multiple
              value={repetition.days.map(String)}
              onChange={(days) => change({ days: days.map(Number) })}
            >
              <Group gap="xs">
                {([1, 2, 3, 4, 5, 6, 0] as const).map((day) => (
                  <Chip key={day} value={String(day || 7)} aria-label={t(`calendar.weekday_${day}`)}>
                    {t(`calendar.weekday_shortest_${day}`)}
                  </Chip>
                ))}
              </Group>
            </Chip.Group>
          </Input.Wrapper>
          <Group gap="sm">
            {t('form.schedule.repeatsEvery')}
            <Count value={repetition.weeks} onChange={(weeks) => change({ weeks })} />
            {t('form.schedule.weeks')}
          </Group>
        </>
      )}
      {mode === 'customFreq' && (
        <Group gap="sm">
          {t('form.schedule.repeatsEvery')}
          <Count value={repetition.count} onChange={(count) => change({ count })} />
          <Select
            aria-label={t('form.schedule.series')}
            w={190}
            data={periods.map((value) => ({ value, label: t(`form.schedule.${value}`) }))}
            value={repetition.period}
            onChange={(period) => period && change({ period })}
          />
        </Group>
      )}
      {mode !== 'noFreq' && (
        <Group gap="xl" align="flex-start">
          <Input.Wrapper label={t('form.schedule.seriesStartTime')}>
            <Text lh="36px">{getDateString(seriesStart)}</Text>
          </Input.Wrapper>
          <Group gap="sm" align="flex-end">
            <Select
              label={t('form.schedule.seriesEndTime')}
              w={200}
              {...form.field(seriesEndPath, {
                show: (value) => (value ? getDateString(value as number) : t('form.schedule.never')),
              })}
              data={[
                { value: 'null', label: t('form.schedule.never') },
                { value: 'defined', label: t('form.schedule.on') },
              ]}
              value={end === null ? 'null' : 'defined'}
              // Visits that begin at the end aren't planned any more, so it is the end of the day.
              onChange={(value) =>
                form.set(
                  seriesEndPath,
                  value === 'null' ? null : withoutSeconds(getDateEnd(times.slotStartTime)),
                )
              }
            />
            {end !== null && (
              <DateTimeField
                aria-label={t('form.schedule.seriesEndTime')}
                w={250}
                value={new Date(end)}
                onChange={(moment) => moment && form.set(seriesEndPath, withoutSeconds(moment))}
              />
            )}
          </Group>
        </Group>
      )}
      {frequency && <NextVisit frequency={frequency} end={end} editing={editing} />}
    </>
  )
})

const counts = Array.from({ length: 400 }, (_, index) => ({ id: index + 1 }))

const Count = observer(function Count({
  value,
  onChange,
}: {
  value: number
  onChange: (count: number) => void
}) {
  return (
    <DropDownPicker
      aria-label={t('form.schedule.repeatsEvery')}
      w={90}
      collection={counts}
      optionFormatter={({ id }) => String(id)}
      value={value}
      onChange={onChange}
    />
  )
})

interface NextVisitProps {
  frequency: string
  end: number | null
  editing: VisitEditing
}

const NextVisit = observer(function NextVisit({ frequency, end, editing }: NextVisitProps) {
  const { slotStartTime, slotEndTime } = editing.times
  const next = useLoaded(`${frequency} ${slotStartTime} ${slotEndTime}`, () =>
    getNextInstanceStartAndEndForSeries(new Date(slotStartTime), new Date(slotEndTime), frequency),
  )
  const start = next.data?.startDate
  if (!start || (end !== null && start >= end)) return null
  return (
    <AlertArea kind="info">
      {`${t('form.schedule.summary')}: ${getDateString(start)} ${getShortTimeString(start)}`}
    </AlertArea>
  )
})
