import { now } from '../../common/clock'
import type { ListedShiftRecord } from './WorkRecord'

/** Whether a shift is over, but hasn't been reported. */
export const isOpenShift = ({ status, isAbsent, plannedEndTime }: ListedShiftRecord) =>
  status !== 'OK' && !isAbsent && plannedEndTime! < now()
