import { Visit } from './Visit'

/** A visit as it is handed to another carer: its `nurse_id` says to whom. */
export class VisitAssignToCarer extends Visit {
  protected override urlRoot() {
    return 'api/v1/visits/assignToCarer'
  }
}
