import { ActionIcon, Text, Tooltip } from '@mantine/core'
import { IconAlertTriangleFilled, IconPlus, IconRepeat } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../common/clock'
import { EUserRoleManager, TIME_MINUTE } from '../../common/constants'
import {
  compareDays,
  fromCompanyClock,
  getDateFromModelDateString,
  getDateStart,
  getDateString,
  getDayAfter,
  getModelDateString,
  getShortDateString,
  getShortTimeString,
  getWeekStart,
  getShortTimeStringFromTimestamp,
  onCompanyClock,
} from '../../common/dates'
import { administrators } from '../../common/signedIn'
import { t, tKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { InterruptionCollection } from '../../model/interruption/InterruptionCollection'
import type { InterruptionRecord } from '../../model/interruption/InterruptionRecord'
import type { Nurse } from '../../model/user/Nurse'
import { getWorkedTime } from '../../model/work/getWorkedTime'
import type { WorkSlotRecord } from '../../model/work/WorkRecord'
import { mayChangeShifts } from '../../model/work/WorkSlot'
import { WorkSlotCollection } from '../../model/work/WorkSlotCollection'
import { DateField, DateSteps } from '../../ui/dates'
import { Loadable, SkeletonRows } from '../../ui/Loadable'
import { useFresh } from '../../ui/useFresh'
import classes from './carerPage.module.css'
import { isOverAnother } from './workingTime'
import { WorkingTimeDialog } from './WorkingTimeDialog'

const weekCount = 4

const planners = [EUserRoleManager, ...administrators]

/** Client coordinators can only read the plan. */
const mayPlan = (role: string | null) => planners.includes(role ?? '')

interface Plan {
  slots: WorkSlotRecord[]
  absences: InterruptionRecord[]
}

async function readPlan(nurseId: number, first: Date): Promise<Plan> {
  const [startTime, endTime] = [first, getDayAfter(first, 7 * weekCount)].map(fromCompanyClock)
  const range = { nurseId, startTime: startTime!, endTime: endTime! }
  const [slots, absences] = await Promise.all([
    new WorkSlotCollection([], range).fetch(),
    new InterruptionCollection([], { nurseId }).fetch(),
  ])
  return {
    slots: slots.toJSON().toSorted((one, other) => one.slotStartTime! - other.slotStartTime!),
    absences: absences.toJSON(),
  }
}

/** A carer's planned working time, four weeks at a time. */
export const PlannedWorkingTime = observer(function PlannedWorkingTime({ carer }: { carer: Nurse }) {
  const [day, setDay] = useState(() => getModelDateString(onCompanyClock(now())))
  const [opened, setOpened] = useState<WorkSlotRecord | string | null>(null)
  const first = getWeekStart(getDateFromModelDateString(day)!)
  const plan = useFresh(`${carer.id} ${getModelDateString(first)}`, () => readPlan(carer.id!, first))
  const turn = (direction: number) =>
    setDay(getModelDateString(getDayAfter(first, 7 * weekCount * direction)))
  const days = Array.from({ length: 7 }, (_, place) => getDayAfter(first, place))
  return (
    <>
      <div className={classes.tools}>
        <DateSteps onTurn={turn}>
          <DateField
            aria-label={t('visits.date')}
            value={day}
            onChange={(chosen) => chosen && setDay(chosen)}
            showDate
          />
        </DateSteps>
      </div>
      <Loadable of={plan} loading={<SkeletonRows count={weekCount} height={76} />}>
        {(loaded) => (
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
                  <Week
                    key={week}
                    monday={getDayAfter(first, 7 * week)}
                    mayChange={mayPlan(vl.userRole) && mayChangeShifts() && carer.isEnabled()}
                    {...loaded}
                    onOpen={setOpened}
                  />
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
          onDone={plan.reload}
          onClose={() => setOpened(null)}
        />
      )}
    </>
  )
})

const clockText = (time: number) => getShortTimeString(onCompanyClock(time))

/** The hours of an absence within a day; empty if it takes the whole day, until 23:59 or longer. */
export const getHoursWithin = (
  { startTime, endTime }: Pick<InterruptionRecord, 'startTime' | 'endTime'>,
  start: number,
  end: number,
) =>
  startTime! <= start && (endTime ?? Infinity) >= end - TIME_MINUTE
    ? ''
    : `${clockText(Math.max(startTime!, start))}–${clockText(Math.min(endTime ?? end, end))}`

interface WeekProps extends Plan {
  monday: Date
  mayChange: boolean
  onOpen: (opened: WorkSlotRecord | string) => void
}

const Week = observer(function Week({ monday, mayChange, slots, absences, onOpen }: WeekProps) {
  const days = Array.from({ length: 7 }, (_, place) => getDayAfter(monday, place))
  const today = getDateStart(onCompanyClock(now()))
  const slotsOf = (day: Date) =>
    slots.filter(({ slotStartTime }) => compareDays(onCompanyClock(slotStartTime!), day))
  const worked = getWorkedTime(days.flatMap(slotsOf), absences)
  return (
    <tr>
      {days.map((day) => {
        // Past days stay as they were planned.
        const isOpen = mayChange && day >= today
        const [start, end] = [fromCompanyClock(day), fromCompanyClock(getDayAfter(day, 1))]
        return (
          <td key={start} data-today={compareDays(day, today) || undefined}>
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
            {absences
              .filter(({ startTime, endTime }) => startTime! < end && (endTime ?? Infinity) > start)
              .map((absence) => (
                <div key={absence.id} className={classes.absence}>
                  {t('interruptions.interruption')} {getHoursWithin(absence, start, end)}
                  <div>{absence.description}</div>
                </div>
              ))}
            {slotsOf(day).map((slot) => (
              <Slot
                key={`${slot.rootId ?? slot.id}/${slot.slotStartTime}`}
                slot={slot}
                isOverAnother={isOverAnother(slot, slots)}
                onOpen={isOpen ? onOpen : undefined}
              />
            ))}
          </td>
        )
      })}
      <td className={classes.sum}>{worked > 0 && getShortTimeStringFromTimestamp(worked, true)}</td>
    </tr>
  )
})

interface SlotProps {
  slot: WorkSlotRecord
  isOverAnother: boolean
  onOpen?: WeekProps['onOpen']
}

const Slot = observer(function Slot({ slot, isOverAnother: isDouble, onOpen }: SlotProps) {
  return (
    <button
      type="button"
      className={classes.slot}
      data-double={isDouble || undefined}
      disabled={!onOpen}
      onClick={() => onOpen?.(slot)}
    >
      {clockText(slot.slotStartTime!)}–{clockText(slot.slotEndTime!)}
      <span>
        {isDouble && (
          <IconAlertTriangleFilled size={14} aria-label={t('people.page.overlapping')}>
            <title>{t('people.page.overlapping')}</title>
          </IconAlertTriangleFilled>
        )}
        {slot.frequency && <IconRepeat size={14} aria-label={t('people.page.repeats')} />}
      </span>
    </button>
  )
})
