import type { ErrorBody } from '../../common/http'

/** The back end's answer about one person in an imported file. Either all new people are stored, or none. */
export interface ImportAnswer {
  state: 'NEW' | 'KNOWN' | 'REFUSED'
  errors?: ErrorBody['errors']
  /** A new person has the same name as an existing one, and one of them has no birthday: only the user can tell them apart. */
  mayBeKnown?: boolean
}
