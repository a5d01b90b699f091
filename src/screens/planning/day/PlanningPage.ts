import { makeObservable, observableRef, runInAction } from 'mobx'
import { getDayAfter } from '../../../common/dates'
import { trackFault } from '../../../common/errorReports'
import { reqres, vent } from '../../../common/events'
import { mayLeave } from '../../../common/navigation/leaving'
import { vl } from '../../../common/vl'
import { loadShared } from '../../../model/sharedData'
import { getTeamChoices } from '../../../model/team/teamLimits'
import { clearAll } from '../../../ui/toasts'
import { DayBoard } from '../DayBoard'
import type { Team } from '../TeamFilter'
import { WeekBoard } from '../WeekBoard'
import { DayView } from './DayView'
import { getPlanningAddress, readPlanningAddress, readTeam, type PlanningMode } from './planningAddress'

/** The state of the planning page: the days and the team that its board shows. It asks the user before it drops unsaved changes. */
export class PlanningPage {
  /** The chosen day, also when the board shows a week. */
  date: Date
  board: DayBoard | WeekBoard
  /** Null while the board shows a week. */
  view: DayView | null = null
  /** The team from the address, until the menu can be switched to it. */
  #wantedTeam: Team | null
  #stopFollowing: (() => void) | undefined

  constructor(query: Record<string, string | undefined>) {
    const { date, team, mode } = readPlanningAddress(query)
    this.date = date
    this.#wantedTeam = team
    this.board = this.#makeBoard(mode, readTeam(reqres.request('menu:selectedTeam')) ?? 'all')
    makeObservable(this, { date: observableRef, board: observableRef, view: observableRef })
  }

  get mode(): PlanningMode {
    return this.view ? 'day' : 'week'
  }

  /** Starts loading and following the menu's team, until the returned function is called. */
  open() {
    // The editor and the summaries need the services, and report it themselves when these are missing.
    loadShared('serviceCollection').catch(trackFault)
    const listening = [
      vent.on('menu:selectedTeam', (team) => void this.#followMenu(team)),
      vent.on('visits:needsUpdating', () => void this.board.reload()),
    ]
    const menuTeam = reqres.request('menu:selectedTeam')
    if (menuTeam) void this.#followMenu(menuTeam)
    this.#start()
    this.#writeAddress()
    return () => {
      for (const stopListening of listening) stopListening()
      this.#stop()
    }
  }

  async setDate(date: Date) {
    if (await mayLeave()) await this.#show(date)
  }

  /**
   * Goes to the next or the previous day or week. When pressed twice during a save, the second step starts where the first one
   * led.
   */
  async turn(direction: 1 | -1) {
    if (await mayLeave()) await this.#show(getDayAfter(this.date, direction * (this.view ? 1 : 7)))
  }

  #show(date: Date) {
    runInAction(() => (this.date = date))
    this.#writeAddress()
    return this.board.show(date)
  }

  async setMode(mode: PlanningMode) {
    if (mode === this.mode || !(await mayLeave())) return
    this.#stop()
    runInAction(() => (this.board = this.#makeBoard(mode, this.board.team)))
    this.#writeAddress()
    this.#start()
  }

  #makeBoard(mode: PlanningMode, team: Team) {
    const board = mode === 'week' ? new WeekBoard(this.date, team) : new DayBoard(this.date, team)
    this.view = board instanceof DayBoard ? new DayView(board) : null
    return board
  }

  #start() {
    this.#stopFollowing = this.board.follow()
    void this.board.reload()
  }

  #stop() {
    this.#stopFollowing?.()
    this.#stopFollowing = undefined
    this.board.close()
  }

  async #followMenu(chosen: string) {
    const wanted = this.#wantedTeam
    this.#wantedTeam = null
    // The menu switches to the team of the address, so that the whole page shows the same one.
    if (wanted !== null && String(wanted) !== chosen && canChoose(wanted)) {
      reqres.request('menu:selectTeam', String(wanted))
      return
    }
    const team = readTeam(chosen) ?? 'all'
    if (team === this.board.team) return
    if (!(await mayLeave())) {
      reqres.request('menu:selectTeam', String(this.board.team))
      return
    }
    this.#writeAddress(team)
    this.board.setTeam(team)
  }

  /** Replaces the previous address, so that the browser's Back leaves the page. */
  #writeAddress(team = this.board.team) {
    const { date, mode } = this
    void vl.router?.navigateTab(getPlanningAddress({ date, team, mode }), { replace: true })
    clearAll()
  }
}

function canChoose(team: Team) {
  const { teams, hasAll } = getTeamChoices()
  return team === 'all' ? hasAll : teams.some(({ id }) => id === team)
}
