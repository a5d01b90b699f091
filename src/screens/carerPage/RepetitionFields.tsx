import { Chip, Group, Input } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { DateField } from '../../ui/dates'
import { NumberField } from '../../ui/numbers'
import { hasDay, type WorkingTime } from './workingTime'

interface RepetitionFieldsProps {
  time: WorkingTime
  onChange: (part: Partial<WorkingTime>) => void
}

/** Sets the days on which a working time repeats, and until when. */
export const RepetitionFields = observer(function RepetitionFields({
  time,
  onChange,
}: RepetitionFieldsProps) {
  return (
    <>
      <Input.Wrapper label={t('form.schedule.select days')} labelElement="div">
        <Chip.Group
          multiple
          value={time.weekdays.map(String)}
          onChange={(days) => onChange({ weekdays: days.map(Number) })}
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
        <NumberField
          label={t('people.page.every weeks')}
          w={160}
          min={1}
          max={52}
          value={time.weeks}
          onChange={(weeks) => onChange({ weeks: weeks ?? 1 })}
        />
        <DateField
          label={t('people.page.last day')}
          startDate={time.day}
          value={time.until}
          error={!hasDay(time) && t('people.page.no day until then')}
          onChange={(until) => onChange({ until })}
        />
      </Group>
    </>
  )
})
