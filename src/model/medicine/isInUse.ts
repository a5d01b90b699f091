import { TIME_DAY } from '../../common/constants'
import type { MedicineRecord } from './MedicineRecord'

type Period = Pick<MedicineRecord, 'started' | 'ended'>

/** Whether a medicine's last day lies before a day. Days are their midnights in UTC, as those of a medicine are. */
export const isEnded = ({ ended }: Period, day: number) => !!ended && ended + TIME_DAY <= day

/** Whether a medicine is taken on a day, or on one of several; its first and its last day count whole. */
export const isInUse = (medicine: Period, day: number, lastDay = day) =>
  !isEnded(medicine, day) && (medicine.started ?? -Infinity) < lastDay + TIME_DAY
