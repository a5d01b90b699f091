/** A hazard for the client or a carer, with its assessment. */
export interface Hazard {
  _id: string
  name: string
  /** Times are in ISO format. */
  createdAt: string
  rating: 'LOW' | 'MEDIUM' | 'HIGH' | null
  completedAt: string | null
  completedBy: number | null
  review: string | null
  /** The form's fields, with their order and titles. */
  dataSchema: Record<string, { order: number; title: string }>
  fieldValues: Record<string, string | number | null>
}

/** A client's filled-in risk form. */
export interface RiskAssessmentForm {
  updatedAt: string | null
  hazards: Hazard[]
}
