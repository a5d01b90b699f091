import { vl } from '../../../common/vl'

/** A time must be read whole, also in the phone's bigger letters. */
export const timeWidth = () => (vl.phoneApp ? 140 : 104)
