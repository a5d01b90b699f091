export interface TeamRecord {
  id: number | null
  teamName: string
  description: string
  /** 24-bit RGB. */
  uicolor: number | null
  clientsForTeam: number[]
  usersInTeam: number[]
}
