import { Visit } from './Visit'

/** A visit that is being given to another carer, whose id is in `nurse_id`. */
export class VisitAssignToCarer extends Visit {
  protected override urlRoot() {
    return 'api/v1/visits/assignToCarer'
  }
}
