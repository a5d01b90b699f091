import type { ErrorBody } from '../../common/http'

/** What the back end says of somebody in a file: who is new is stored with all others, or nobody is. */
export interface ImportAnswer {
  state: 'NEW' | 'KNOWN' | 'REFUSED'
  errors?: ErrorBody['errors']
  /** Somebody new has the name of somebody known, and one of them has no birthday: only people can tell. */
  mayBeKnown?: boolean
}
