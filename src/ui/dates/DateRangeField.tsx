import { Button, Group, Stack, Text } from '@mantine/core'
import { DatePicker } from '@mantine/dates'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import { getDateStringFromModel, getModelDateString } from '../../common/dates'
import {
  getDateTimePickerLocale,
  getRangeLabel,
  getRangeOfDays,
  getReadyRanges,
  type ReadyRange,
} from '../../common/pickerFormats'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { calendarSettings } from './calendarSettings'
import classes from './DateRangeField.module.css'
import { PickerField, type PickerFieldProps } from '../PickerField'

interface DateRangeFieldProps extends Omit<PickerFieldProps, 'text' | 'onType' | 'children'> {
  start: Date
  end: Date
  /** Called with 00:00 of the first day and the last millisecond of the last day. */
  onChange: (range: { start: Date; end: Date }) => void
  /** Replaces the ready-made ranges. */
  customRanges?: ReadyRange[]
}

/** A range of days: a ready-made one, or one picked in the calendar. */
export const DateRangeField = observer(function DateRangeField({
  start,
  end,
  onChange,
  customRanges,
  ...field
}: DateRangeFieldProps) {
  return (
    <PickerField {...field} text={getRangeLabel(start, end)}>
      {(close) => (
        <RangePanel
          shown={[getModelDateString(start), getModelDateString(end)]}
          ranges={customRanges ?? getReadyRanges(now())}
          onClose={close}
          onChoose={(firstDay, lastDay) => {
            onChange(getRangeOfDays(firstDay, lastDay))
            close()
          }}
        />
      )}
    </PickerField>
  )
})

interface RangePanelProps {
  shown: [string, string]
  ranges: ReadyRange[]
  onClose: () => void
  onChoose: (firstDay: string, lastDay: string) => void
}

const RangePanel = observer(function RangePanel({ shown, ranges, onClose, onChoose }: RangePanelProps) {
  const [picked, setPicked] = useState<[string | null, string | null]>(shown)
  const [from, to] = picked
  return (
    <div className={classes.panel}>
      {ranges.length > 0 && (
        <Stack gap="xs">
          {ranges.map(({ name, startMoment, endMoment }) => (
            <Button
              key={name}
              variant="subtle"
              justify="flex-start"
              onClick={() => onChoose(getModelDateString(startMoment), getModelDateString(endMoment))}
            >
              {name}
            </Button>
          ))}
        </Stack>
      )}
      <div>
        <Text fw={600} mb="xs">
          {t('daterangepicker.custom_range')}
        </Text>
        <DatePicker
          {...calendarSettings(getDateTimePickerLocale())}
          type="range"
          allowSingleDateInRange
          numberOfColumns={vl.phoneApp ? 1 : 2}
          defaultDate={shown[0]}
          value={picked}
          onChange={setPicked}
        />
        <Group mt="sm" gap="sm" justify="flex-end">
          <Text mr="auto">
            {t('daterangepicker.from')} {getDateStringFromModel(from, '–')} {t('daterangepicker.to')}{' '}
            {getDateStringFromModel(to, '–')}
          </Text>
          <Button variant="default" onClick={onClose}>
            {t('functions.cancel')}
          </Button>
          <Button disabled={!from || !to} onClick={() => from && to && onChoose(from, to)}>
            {t('daterangepicker.select')}
          </Button>
        </Group>
      </div>
    </div>
  )
})
