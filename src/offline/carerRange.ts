import type { Instant } from '../common/dates'

/** One carer's records from `startTime` up to `endTime`. */
export interface CarerRange {
  nurseId: number
  startTime: Instant
  endTime: Instant
}

export function checkRange(range: CarerRange) {
  for (const name of ['nurseId', 'startTime', 'endTime'] as const) {
    if (range[name] == null) throw new Error(`A range needs the option ${name}`)
  }
}

/** "7/1700000000000/1700086400000" */
export const rangePath = ({ nurseId, startTime, endTime }: CarerRange) =>
  [nurseId, Number(startTime), Number(endTime)].join('/')
