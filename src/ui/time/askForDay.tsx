import { Button, Text } from '@mantine/core'
import { atClock, getDateShortTimeString, getDayAfter, getShortTimeString } from '../../common/dates'
import { areTwoNights } from '../../common/sameNight'
import { t } from '../../common/texts'
import { Dialog } from '../dialog'
import { hideModal, showModal } from '../regions'

/**
 * 00:15 typed for a start at 23:30 is almost a day earlier, unless the coming midnight is meant: the user says which. Answers
 * the start that counts, null when the question was closed.
 */
export function askForDay(known: number, typed: number) {
  if (!areTwoNights(known, typed)) return Promise.resolve(typed)
  const near = atClock(getDayAfter(typed, typed < known ? 1 : -1), getShortTimeString(typed))
  return new Promise<number | null>((resolve) => {
    let chosen: number | null = null
    const close = () => hideModal('dayQuestion')
    showModal(
      <Dialog
        title={t('visits.which day')}
        action={getDateShortTimeString(near)}
        onAction={() => void (chosen = near)}
        otherButtons={
          <Button
            variant="default"
            onClick={() => {
              chosen = typed
              close()
            }}
          >
            {getDateShortTimeString(typed)}
          </Button>
        }
        onClose={close}
      >
        <Text>{t('visits.started so far', { time: getDateShortTimeString(known) })}</Text>
      </Dialog>,
      'dayQuestion',
      () => resolve(chosen),
    )
  })
}
