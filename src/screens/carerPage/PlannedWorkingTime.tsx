import { ActionIcon, Text, Tooltip } from '@mantine/core'
import { IconChevronLeft, IconChevronRight, IconPlus, IconRepeat } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import {
  compareDays,
  getDateFromModelDateString,
  getDateStart,
  getDateString,
  getDayAfter,
  getModelDateString,
  getShortDateString,
  getShortTimeString,
  getWeekStart,
  millisecondsToShortTimeString,
} from '../../common/dates'
import { t, tKey } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Nurse } from '../../model/user/Nurse'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { WorkSlotCollection } from '../../model/work/WorkSlotCollection'
import { DateField } from '../../ui/dates'
import { Loadable, SkeletonRows } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import classes from './carerPage.module.css'
import { mayPlan } from './mayPlan'
import { WorkingTimeDialog } from './WorkingTimeDialog'

const weekCount = 4

async function readSlots(carerId: number, startTime: Date) {
  const range = { startTime, endTime: getDayAfter(startTime, 7 * weekCount) }
  const slots = await new WorkSlotCollection([], range).fetch()
  return slots
    .toJSON()
    .filter(({ nurseId }) => nurseId === carerId)
    .toSorted((one, other) => one.slotStartTime! - other.slotStartTime!)
}

/** When a carer is to work, four weeks at a time. */
export const PlannedWorkingTime = observer(function PlannedWorkingTime({ carer }: { carer: Nurse }) {
  const [day, setDay] = useState(() => getModelDateString(now()))
  const [opened, setOpened] = useState<WorkSlotRecord | string | null>(null)
  const first = getWeekStart(getDateFromModelDateString(day)!)
  const slots = useLoaded(`${carer.id} ${getModelDateString(first)}`, () => readSlots(carer.id!, first))
  const turn = (weeks: number) => setDay(getModelDateString(getDayAfter(first, 7 * weeks)))
  const days = Array.from({ length: 7 }, (_, place) => getDayAfter(first, place))
  return (
    <>
      <div className={classes.tools}>
        <ActionIcon color="petrol" aria-label={t('functions.prev')} onClick={() => turn(-weekCount)}>
          <IconChevronLeft />
        </ActionIcon>
        <DateField
          aria-label={t('visits.date')}
          value={day}
          onChange={(chosen) => chosen && setDay(chosen)}
          showDate
        />
        <ActionIcon color="petrol" aria-label={t('functions.next')} onClick={() => turn(weekCount)}>
          <IconChevronRight />
        </ActionIcon>
      </div>
      <Loadable of={slots} loading={<SkeletonRows count={weekCount} height={76} />}>
        {(list) => (
          <div className={classes.scroll}>
            <table className={classes.weeks}>
              <thead>
                <tr>
                  {days.map((date) => (
                    <th key={Number(date)} scope="col">
                      {tKey(`calendar.weekday_${date.getDay()}`)}
                    </th>
                  ))}
                  <th scope="col">{t('people.page.hours')}</th>
                </tr>
              </thead>
              <tbody>
                {Array.from({ length: weekCount }, (_, week) => (
                  <Week key={week} monday={getDayAfter(first, 7 * week)} slots={list} onOpen={setOpened} />
                ))}
              </tbody>
            </table>
          </div>
        )}
      </Loadable>
      {opened && (
        <WorkingTimeDialog
          carerId={carer.id!}
          opened={opened}
          onDone={slots.reload}
          onClose={() => setOpened(null)}
        />
      )}
    </>
  )
})

interface WeekProps {
  monday: Date
  slots: readonly WorkSlotRecord[]
  onOpen: (opened: WorkSlotRecord | string) => void
}

const Week = observer(function Week({ monday, slots, onOpen }: WeekProps) {
  const days = Array.from({ length: 7 }, (_, place) => getDayAfter(monday, place))
  const today = getDateStart(now())
  const slotsOf = (day: Date) => slots.filter(({ slotStartTime }) => compareDays(slotStartTime!, day))
  const worked = days
    .flatMap(slotsOf)
    .reduce((sum, { slotStartTime, slotEndTime }) => sum + slotEndTime! - slotStartTime!, 0)
  return (
    <tr>
      {days.map((day) => {
        // What is over stays as it was planned.
        const isOpen = mayPlan(vl.userRole) && day >= today
        return (
          <td key={Number(day)} data-today={compareDays(day, today) || undefined}>
            <div className={classes.dayHead}>
              <Text size="xs" c="dimmed">
                {getShortDateString(day)}
              </Text>
              {isOpen && (
                <Tooltip label={t('people.page.add working time')}>
                  <ActionIcon
                    size={24}
                    aria-label={`${t('people.page.add working time')}: ${getDateString(day)}`}
                    onClick={() => onOpen(getModelDateString(day))}
                  >
                    <IconPlus size={16} />
                  </ActionIcon>
                </Tooltip>
              )}
            </div>
            {slotsOf(day).map((slot) => {
              const text = `${getShortTimeString(slot.slotStartTime!)}–${getShortTimeString(slot.slotEndTime!)}`
              return (
                <button
                  key={slot.slotStartTime}
                  type="button"
                  className={classes.slot}
                  disabled={!isOpen}
                  onClick={() => onOpen(slot)}
                >
                  {text}
                  {slot.frequency && <IconRepeat size={14} aria-label={t('people.page.repeats')} />}
                </button>
              )
            })}
          </td>
        )
      })}
      <td className={classes.sum}>{worked > 0 && millisecondsToShortTimeString(worked)}</td>
    </tr>
  )
})
