import { vl } from '../../common/vl'

/** Not where they come from another system, which would overwrite a change. */
export const mayChangeShifts = () => !vl.settings().get('disableNurseSchedule')
