/** Something that can harm the client or a carer, as somebody has assessed it. */
export interface Hazard {
  _id: string
  name: string
  /** Times are ISO texts. */
  createdAt: string
  rating: 'LOW' | 'MEDIUM' | 'HIGH' | null
  completedAt: string | null
  completedBy: number | null
  review: string | null
  /** Which fields the form has, in which order and under which titles. */
  dataSchema: Record<string, { order: number; title: string }>
  fieldValues: Record<string, string | number | null>
}

/** A client's filled-in risk form. */
export interface RiskAssessmentForm {
  updatedAt: string | null
  hazards: Hazard[]
}
