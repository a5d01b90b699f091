import { now } from '../../../common/clock'
import { getDateFromModelDateString, getDateStart, getModelDateString } from '../../../common/dates'
import type { Team } from '../TeamFilter'

export type PlanningMode = 'day' | 'week'

export interface PlanningAddress {
  date: Date
  /** Null when the menu decides. */
  team: Team | null
  mode: PlanningMode
}

/** Reads the query of the page's address. Values that it can't read are left out. */
export function readPlanningAddress({
  date,
  team,
  mode,
}: Record<string, string | undefined>): PlanningAddress {
  const day = getDateFromModelDateString(date)
  return {
    date: day && Number.isFinite(day.getTime()) ? day : getDateStart(now()),
    team: readTeam(team),
    mode: mode === 'week' ? 'week' : 'day',
  }
}

export function readTeam(text: string | undefined): Team | null {
  if (text === 'all') return 'all'
  return text && /^\d+$/.test(text) ? Number(text) : null
}

export function getPlanningAddress({ date, team, mode }: PlanningAddress) {
  const parts = [
    `date=${getModelDateString(date)}`,
    ...(team === null || team === 'all' ? [] : [`team=${team}`]),
    `mode=${mode}`,
  ]
  return `visits?${parts.join('&')}`
}
