import { now } from '../../common/clock'
import { getDayAfter, getMonthStart } from '../../common/dates'
import { requestList } from '../../common/http'
import { InterruptionCollection } from '../interruption/InterruptionCollection'
import { getWorkedTime } from './getWorkedTime'
import type { ListedShiftRecord, WorkShiftRecord } from './WorkRecord'

/** A carer's work shifts, reported or not. */
export async function readShifts(nurseId: number, start: Date, end: Date): Promise<ListedShiftRecord[]> {
  const [shifts, absences] = await Promise.all([
    requestList<WorkShiftRecord>(`workshifts/range/${nurseId}/${Number(start)}/${Number(end)}`),
    new InterruptionCollection([], { nurseId }).fetch(),
  ])
  return shifts.map((shift) => {
    const { plannedStartTime: slotStartTime, plannedEndTime: slotEndTime } = shift
    return { ...shift, isAbsent: !getWorkedTime([{ slotStartTime, slotEndTime }], absences.toJSON()) }
  })
}

/** How many shifts of this month and the last one a carer has begun but not reported. */
export async function countUnreportedShifts(nurseId: number) {
  const lastMonth = getMonthStart(getDayAfter(getMonthStart(now()), -1))
  const shifts = await readShifts(nurseId, lastMonth, new Date(now()))
  return shifts.filter(
    ({ status, isAbsent, plannedStartTime }) => status !== 'OK' && !isAbsent && plannedStartTime! < now(),
  ).length
}
