import { reqres } from '../../common/events'

declare module '../../common/events' {
  interface Events {
    'menu:selectedTeam': [team: string]
  }
  interface Requests {
    /** An id or "all"; nothing before the teams have loaded. */
    'menu:selectedTeam': () => string | undefined
  }
}

/** The initial teams of a new client or carer: the one selected in the menu, or none. */
export function teamsOfMenu(): number[] {
  const team = Number(reqres.request('menu:selectedTeam'))
  return team ? [team] : []
}
