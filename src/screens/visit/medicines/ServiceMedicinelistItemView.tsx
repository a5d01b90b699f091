import { Button } from '@mantine/core'
import { IconCheck, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, useState, type MouseEvent, type RefObject } from 'react'
import { now } from '../../../common/clock'
import { getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import type { SlotLabels } from '../../../model/medicine/slotLabels'
import type { Visit } from '../../../model/visit/Visit'
import { keepDoubleTap } from '../../../ui/doubleTap'
import { getDoseText, getMedicineName, MedicineText } from '../../../ui/medicine'
import { EModeTime, NumericKeypad } from '../../../ui/numpad'
import { scrollBelow } from '../../../ui/scrollBelow'
import { MarkNote } from './MarkNote'
import { getActualTimeStamp, type ListedDose, type MedicineMarks } from './medicineMarks'
import { MedicineNotGivenReasonModal } from './MedicineNotGivenReasonModal'
import classes from './medicines.module.css'

/**
 * How long a medicine ignores taps after it was marked, in milliseconds: a double tap would remove the mark. The same applies
 * after it has moved, as when the office pins a note: the tap was meant for another medicine.
 */
const doubleTap = 500

interface ItemProps {
  dose: ListedDose
  /** Without the client it is unknown whether a dose is still on the list. */
  client: Client | null
  /** The time of day as this client's list names it; empty for a medicine without regular times. */
  timeOfDay: string
  labels: SlotLabels
  marks: MedicineMarks
  visit: Visit
  /** Called with the dose when its dialog opens, and with null when the dialog closes. */
  onAsk: (dose: ListedDose | null) => void
}

/** One dose: what it is, and whether it was given. */
export const ServiceMedicinelistItemView = observer(function ServiceMedicinelistItemView({
  dose,
  client,
  timeOfDay,
  labels,
  marks,
  visit,
  onAsk,
}: ItemProps) {
  const { medicine, record, mark } = dose
  const time = mark && Date.parse(record!.timestamp!)
  const [open, setOpen] = useState<'reason' | 'time' | null>(null)
  const item = useRef<HTMLDivElement>(null)
  const changedAt = useRef(-doubleTap)
  const name = getMedicineName(medicine)
  const amount = getDoseText(dose)
  // The same insulin may be due before each meal.
  const fullName = [name, timeOfDay, amount].filter(Boolean).join(', ')
  const notGivenWord = t('clients.medicines.administration.not given')
  const givenWord = t('clients.medicines.administration.given')
  const getMovedAt = useMovedAt(item)

  function change(write: () => void) {
    write()
    // Without its mark, a dose that is off the list disappears, and the next one comes under the finger.
    if (dose.isOffList) keepDoubleTap()
    changedAt.current = performance.now()
  }
  /** Compares the times of the taps themselves, since a busy phone handles the second one late. */
  const unlessDoubled = (act: () => void) => (event: MouseEvent) => {
    if (event.timeStamp - Math.max(changedAt.current, getMovedAt()) >= doubleTap) act()
  }

  function tapGiven() {
    change(() => (mark === 'given' ? marks.remove(dose) : marks.setGiven(dose)))
  }
  function tapNotGiven() {
    // A recorded dose keeps its mark until there is a reason why it was not given.
    if (mark === 'notGiven') change(() => marks.remove(dose))
    else {
      setOpen('reason')
      onAsk(dose)
    }
  }
  function closeReason() {
    setOpen(null)
    onAsk(null)
    if (item.current) scrollBelow(item.current, item.current.parentElement!.firstElementChild as HTMLElement)
  }

  return (
    <div ref={item} className={classes.item} data-mark={mark}>
      <MedicineText dose={dose} labels={labels} />
      {client && dose.isOffList && <strong>{t('clients.medicines.not on the list')}</strong>}
      <div className={classes.buttons}>
        <Button
          variant={mark === 'notGiven' ? 'filled' : 'default'}
          color="red"
          leftSection={mark === 'notGiven' && <IconX size={20} stroke={3} />}
          aria-label={`${notGivenWord}: ${fullName}`}
          aria-pressed={mark === 'notGiven'}
          onClick={unlessDoubled(tapNotGiven)}
        >
          {notGivenWord}
        </Button>
        <Button
          variant={mark === 'given' ? 'filled' : 'default'}
          color="green"
          leftSection={mark === 'given' && <IconCheck size={20} stroke={3} />}
          aria-label={`${givenWord}: ${fullName}`}
          aria-pressed={mark === 'given'}
          onClick={unlessDoubled(tapGiven)}
        >
          {givenWord}
        </Button>
        {time !== null && (
          <Button
            variant="default"
            aria-label={`${getShortTimeString(time)}: ${fullName}`}
            onClick={unlessDoubled(() => setOpen('time'))}
          >
            {getShortTimeString(time)}
          </Button>
        )}
      </div>
      <MarkNote dose={dose} />
      {open === 'reason' && (
        <MedicineNotGivenReasonModal
          title={name}
          dose={
            <>
              {[client?.getFullName(), timeOfDay].filter(Boolean).join(', ')}
              {amount && ', '}
              <strong>{amount}</strong>
            </>
          }
          medicineAdministrationErrorCodeId={record?.medicineAdministrationErrorCodeId ?? null}
          notes={record?.notes ?? ''}
          onReport={(reasonId, notes) => change(() => marks.setNotGiven(dose, reasonId, notes))}
          onClose={closeReason}
        />
      )}
      {open === 'time' && (
        <NumericKeypad
          label={name}
          mode={EModeTime}
          value={time}
          onDone={(numpad) =>
            marks.setTime(
              dose,
              getActualTimeStamp(
                numpad.getTimeValue(),
                visit.getPlannedStartTime() ?? now(),
                visit.getPlannedEndTime() ?? undefined,
              ),
            )
          }
          onClose={() => setOpen(null)}
        />
      )}
    </div>
  )
})

/** In pixels. A smaller move brings nothing else under the finger. */
const leastMove = 4

/** Returns a function that says since when an element has been at its place on the page, whatever scrolls. */
function useMovedAt(element: RefObject<HTMLElement | null>) {
  const [getMovedAt] = useState(() => {
    let [place, since] = [Number.NaN, 0]
    return () => {
      const top = element.current!.getBoundingClientRect().top - document.body.getBoundingClientRect().top
      // When a page is scrolled by fractions of a pixel, the same place is measured a little differently each time.
      if (!(Math.abs(top - place) < leastMove)) [place, since] = [top, performance.now()]
      return since
    }
  })
  useLayoutEffect(() => void getMovedAt())
  // A change elsewhere on the page doesn't redraw this element, but may move it.
  useLayoutEffect(() => {
    const heights = new ResizeObserver(getMovedAt)
    heights.observe(document.body)
    return () => heights.disconnect()
  }, [getMovedAt])
  return getMovedAt
}
