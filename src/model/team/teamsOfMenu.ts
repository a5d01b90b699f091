import { reqres } from '../../common/events'

/** The teams that someone new begins with: the one chosen in the menu, or none. */
export function teamsOfMenu(): number[] {
  const team = Number(reqres.request('menu:selectedTeam'))
  return team ? [team] : []
}
