import type { ClientRecord } from '../client/ClientRecord'
import type { CarerRecord } from './UserRecord'

/** The result of the people search. Either list may be missing. */
export interface SearchAnswer {
  clients?: (Pick<ClientRecord, 'id' | 'firstnames' | 'lastname'> & {
    /** Tells people of the same name apart. */
    dateOfBirth?: ClientRecord['dateOfBirth']
    clientServiceInformation: Pick<ClientRecord['clientServiceInformation'], 'serviceEndDate'>
  })[]
  nurses?: Pick<CarerRecord, 'id' | 'firstnames' | 'lastname' | 'enabled'>[]
}
