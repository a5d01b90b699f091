/** A message in a client's diary. */
export interface MessageRecord {
  id: number | null
  value: string
  /** By the writer's clock. */
  timestamp: number
  client_id: number | null
  /** The carer whom the message is about. */
  targetUser_id: number | null
  /** The author. */
  user_id: number | null
  type?: string | null
  taggedClients: number[]
  taggedUsers: number[]
}
