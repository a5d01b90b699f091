import { observable, runInAction } from 'mobx'
import { reqres, vent } from '../../common/events'
import { vl } from '../../common/vl'
import { loadShared } from '../../model/sharedData'
import { getTeamLimits } from '../../model/team/teamLimits'

declare module '../../common/events' {
  interface Requests {
    'menu:selectTeam': (team: string) => void
  }
}

export const allTeams = 'all'
const storedKey = 'globalSelectedTeam'

const state = observable({ selectedTeam: undefined as string | undefined })

/** The team whose data the office screens show: an id, or "all". Undefined until the teams have loaded. */
export const getSelectedTeam = () => state.selectedTeam

/** The last choice in this browser tab, if it is still possible. @public */
export function getPreselectedTeam() {
  const stored = sessionStorage.getItem(storedKey)
  const limits = getTeamLimits()
  if (limits) return limits.find((id) => id === stored) ?? limits[0]!
  const isGone = Boolean(vl.teamCollection?.length) && !vl.teamCollection!.get(stored)
  return !stored || stored === 'undefined' || isGone ? allTeams : stored
}

function setSelectedTeam(team: string) {
  runInAction(() => (state.selectedTeam = team))
  vent.fire('menu:selectedTeam', team)
}

export function selectTeam(team: string) {
  sessionStorage.setItem(storedKey, team)
  setSelectedTeam(team)
}

const teamsLoaded = () => setSelectedTeam(getPreselectedTeam())

/** Loads the teams and handles the choice, until the office's bar disappears. */
export function startTeamSelector() {
  const stopListening = vent.on('teams:loaded', teamsLoaded)
  reqres.setHandler('menu:selectedTeam', getSelectedTeam)
  // For a screen that can't follow a choice because it has unsaved changes.
  reqres.setHandler('menu:selectTeam', selectTeam)
  if (vl.teamCollection?.fetchTime != null) teamsLoaded()
  // If the teams can't be loaded, there is nothing to choose from.
  loadShared('teamCollection').catch(() => undefined)
  return () => {
    stopListening()
    runInAction(() => (state.selectedTeam = undefined))
  }
}
