/** One category of a care plan: what the client needs, and what is done about it. */
export interface CareplanRowRecord {
  id: number | null
  category: string | null
  /** The priority: 0 not urgent, 2 needs attention, 3 urgent; null until one is chosen. Old data has 1 for 2. */
  status: number | null
  need: string | null
  goal: string | null
  interventions: string | null
  /** Ids of the catalogue's services. */
  services: number[] | null
  /** The user has removed the row. The next save still includes it, so that the back end deletes it. */
  isDeleted: boolean | null
  createdTimestamp?: number | null
  createdUser?: number | null
  /** In an archived plan: the original row in the plan. */
  parentId?: number | null
}

/** A client has one care plan. */
export interface CareplanRecord {
  id: number | null
  client: number | null
  /** Notes of the last review. */
  review: string | null
  /** Midnight of the day by which a locked plan is to be reviewed. */
  needsReviewDate: number | null
  /** Nobody can change the plan until it is reviewed. */
  locked: boolean
  createdUser?: number | null
  createdTimestamp?: number | null
  rows: CareplanRowRecord[]
}

/** A plan as it was when it was reviewed. Plans and their archived versions share one sequence of ids. */
export interface ArchivedCareplanRecord extends CareplanRecord {
  reviewDate: number | null
  reviewUser: number | null
}

/** The template from which a client's first plan is copied. An organisation has one. */
export interface CareplanTemplateRecord {
  id: number | null
  createdUser: number | null
  createdTimestamp: number | null
  rows: CareplanRowRecord[]
}
