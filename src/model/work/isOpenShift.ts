import { now } from '../../common/clock'
import type { ListedShiftRecord } from './WorkRecord'

/** It is over, and nobody has reported it. */
export const isOpenShift = ({ status, isAbsent, plannedEndTime }: ListedShiftRecord) =>
  status !== 'OK' && !isAbsent && plannedEndTime! < now()
