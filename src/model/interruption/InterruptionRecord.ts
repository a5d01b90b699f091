/** An absence of a client or a carer. It has either `client` or `nurseId`. */
export interface InterruptionRecord {
  id: number | null
  description: string
  startTime: number | null
  /** The first moment after the absence; null: open end. */
  endTime: number | null
  client?: number | null
  nurseId?: number | null
}
