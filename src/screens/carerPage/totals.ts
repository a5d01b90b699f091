import type { WorkShiftRecord } from '../../model/work/WorkRecord'

/** How long a reported shift was. */
export const lengthOf = ({ actualStartTime, actualEndTime }: WorkShiftRecord) =>
  actualStartTime && actualEndTime ? actualEndTime - actualStartTime : 0

export const getTotals = (shifts: readonly WorkShiftRecord[]) => {
  const sum = (read: (shift: WorkShiftRecord) => number) =>
    shifts.reduce((total, shift) => total + (read(shift) || 0), 0)
  return {
    hours: sum(lengthOf),
    distance: sum(({ travelReport }) => travelReport.distance),
    travelTime: sum(({ travelReport }) => travelReport.travelTime),
    passengers: sum(({ travelReport }) => travelReport.additionalPassengers),
  }
}

export const monthAfter = (month: Date, months: number) =>
  new Date(month.getFullYear(), month.getMonth() + months, 1)
