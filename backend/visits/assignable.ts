import { TIME_DAY } from '../../src/common/constants'
import type { Backend } from '../backend'
import { illegal } from '../refusal'
import { dayOf, instantOf, localTime } from '../zone'
import { endOf, isTask, isUntouched, startOf, type Visit, withCarers } from './Visit'

/** What all tools that assign visits need: the visits in question, and the clock by which they compare days. */
export function assignable({ visits, teamMembers, organisation, now }: Backend) {
  /** The client visits that begin in a range, of some teams' clients. */
  function visitsOf(start: number, end: number, teams: number[] | null) {
    const members = teams && new Set(teams.flatMap((team) => teamMembers.membersOf('client', team)))
    return visits
      .between(start, end)
      .filter(
        (visit) =>
          !isTask(visit) && startOf(visit) >= start && (!members || members.has(visit.client_id ?? 0)),
      )
  }

  /** Visits that can still be given to a carer: neither started nor over, and the client isn't away. */
  function openOf(found: Visit[]) {
    const records = visits.records(found.map((visit) => withCarers(visit, [])))
    return found.filter(
      (visit, index) =>
        isUntouched(visit) && endOf(visit) > now() && !records[index]!.recurrenceInfo.isInterrupted,
    )
  }

  /** Days begin when the sender's days do, which may not be at midnight here. */
  function dayAfter(start: number, days: number) {
    const { day, time } = localTime(start, organisation.zone)
    return instantOf({ day: day + days, time }, organisation.zone)
  }

  const timeOfDay = (moment: number) => localTime(moment, organisation.zone).time
  function isAlike(one: number, other: number, tolerance: number) {
    const apart = Math.abs(timeOfDay(one) - timeOfDay(other))
    return Math.min(apart, TIME_DAY - apart) <= tolerance
  }

  /** The same clock time on the day of another moment. */
  const onDayOf = (day: number, time: number) =>
    instantOf({ day: dayOf(day, organisation.zone), time: timeOfDay(time) }, organisation.zone)

  return { visitsOf, openOf, dayAfter, isAlike, onDayOf }
}

/** How many days a tool is to look back. */
export function daysFrom(value: string | undefined) {
  const days = Number(value)
  if (!Number.isInteger(days) || days < 1 || days > 400) throw illegal('The number of days is out of range')
  return days
}
