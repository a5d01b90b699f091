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

/** The teams that someone new begins with: the one chosen in the menu, or none. */
export function teamsOfMenu(): number[] {
  const team = Number(reqres.request('menu:selectedTeam'))
  return team ? [team] : []
}
