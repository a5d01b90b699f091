import { Button, Text } from '@mantine/core'
import { atClock, getDateShortTimeString, getDayAfter, getShortTimeString } from '../../common/dates'
import { areTwoNights } from '../../common/sameNight'
import { t } from '../../common/texts'
import { askWith, Dialog } from '../dialog'

/**
 * If the user changes a start at 23:30 to 00:15, it may mean almost a day earlier or the coming midnight, so ask.
 * Returns the start that the user chose, or null if they closed the question.
 */
export function askForDay(known: number, typed: number) {
  if (!areTwoNights(known, typed)) return Promise.resolve(typed)
  const near = atClock(getDayAfter(typed, typed < known ? 1 : -1), getShortTimeString(typed))
  return askWith<number>('dayQuestion', (answer) => (
    <Dialog
      title={t('visits.which day')}
      action={getDateShortTimeString(near)}
      onAction={() => answer(near)}
      otherButtons={
        <Button variant="default" onClick={() => answer(typed)}>
          {getDateShortTimeString(typed)}
        </Button>
      }
      onClose={() => answer(null)}
    >
      <Text>{t('visits.started so far', { time: getDateShortTimeString(known) })}</Text>
    </Dialog>
  ))
}
