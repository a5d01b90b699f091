import { TIME_DAY } from '../../common/constants'
import type { MedicineRecord } from './MedicineRecord'

type Period = Pick<MedicineRecord, 'started' | 'ended'>

/** Whether a medicine ended before a day. Days are given as their midnights in UTC, like those of a medicine. */
export const isEnded = ({ ended }: Period, day: number) => !!ended && ended + TIME_DAY <= day

/** Whether a medicine is taken on a day, or on any day of a range. Its first and last day are included. */
export const isInUse = (medicine: Period, day: number, lastDay = day) =>
  !isEnded(medicine, day) && (medicine.started ?? -Infinity) < lastDay + TIME_DAY
