import { ActionIcon, TextInput, Tooltip } from '@mantine/core'
import { IconChevronLeft, IconChevronRight, IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getMonthAndYearFromDate } from '../../../common/dates'
import { t } from '../../../common/texts'
import { trackIntercomEvent } from '../../../common/trackIntercomEvent'
import classes from './emar.module.css'

interface DayPickerProps {
  currentDay: Date
  goToPreviousMonth: () => void
  goToNextMonth: () => void
}

/** The month that is shown, with buttons for the previous and next month and for printing. */
export const DayPicker = observer(function DayPicker({
  currentDay,
  goToPreviousMonth,
  goToNextMonth,
}: DayPickerProps) {
  function printEmar() {
    trackIntercomEvent('emar_printed')
    window.print()
  }
  return (
    <div className={`${classes.picker} doNotPrint`}>
      <ActionIcon aria-label={t('functions.prev')} onClick={goToPreviousMonth}>
        <IconChevronLeft />
      </ActionIcon>
      <TextInput
        id="datepicker"
        className={classes.month}
        aria-label={t('visits.date')}
        readOnly
        value={getMonthAndYearFromDate(currentDay)}
      />
      <ActionIcon aria-label={t('functions.next')} onClick={goToNextMonth}>
        <IconChevronRight />
      </ActionIcon>
      <Tooltip label={t('functions.print')}>
        <ActionIcon ml="auto" aria-label={t('functions.print')} onClick={printEmar}>
          <IconPrinter />
        </ActionIcon>
      </Tooltip>
    </div>
  )
})
