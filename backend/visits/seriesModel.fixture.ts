/**
 * What a series should do, in the plainest way: it keeps what holds for each single day. Days are counted from 1 January
 * 1970, times in minutes of the clock.
 */

const dayLength = 86_400_000
const dayNumber = (text: string) => Date.parse(text) / dayLength
export const [from, to] = [dayNumber('2026-10-05'), dayNumber('2026-11-30')]
/** Visits are moved out of the range and back. */
const margin = 60
const clockChange = Date.parse('2026-10-25T01:00Z')

/** In Dublin, where clocks go back an hour within the range. */
export function instantOf(day: number, time: number) {
  const utc = day * dayLength + time * 60_000
  return utc - 3_600_000 < clockChange ? utc - 3_600_000 : utc
}

export interface Plan {
  time: number
  length: number
  flexibleStart: number
  text: string
}
interface Rule {
  frequency: string
  countedFrom: number
  /** The nights of another rule, which all stand on another day by now. */
  nights?: { of: Rule; days: number }
}
/** A value of a day, and the day from which it was set for all following. */
type Days<T> = { value: T; since: number }[]
export interface Series {
  id: number
  first: number
  end: number | null
  plans: Record<keyof Plan, Days<any>>
  rules: Days<Rule>
  gone: Set<number>
}
/** A stored visit. It stands for a day of its series, or for itself. */
export interface Visit extends Plan {
  id: number
  series: Series | null
  standsFor: number
  day: number
  /** The first one has the visit, the others help. */
  carers: number[]
  status: string
  /** Who helps has begun. */
  isHelped: boolean
}

const weekday = (day: number) => ((day + 3) % 7) + 1
const monday = (day: number) => day - weekday(day) + 1
const isMultiple = (number: number, of: number) => number % of === 0

function fits({ frequency, countedFrom, nights }: Rule, day: number): boolean {
  if (nights) return fits(nights.of, day - nights.days)
  const [, weekdays, weeks = '1'] = /^weekdays: ([\d,]+)(?:;weeks: (\d))?$/.exec(frequency) ?? []
  if (weekdays)
    return (
      weekdays.includes(String(weekday(day))) &&
      isMultiple(monday(day) - monday(countedFrom), 7 * Number(weeks))
    )
  const [unit, count] = frequency.split(': ') as [string, string]
  if (frequency === 'days: 1') return true
  if (day < countedFrom) return false
  if (unit !== 'months') return isMultiple(day - countedFrom, Number(count) * (unit === 'weeks' ? 7 : 1))
  const date = (number: number) => new Date(number * dayLength).getUTCDate()
  return date(day) === date(countedFrom) || (date(day + 1) === 1 && date(day) < date(countedFrom))
}

const place = (day: number) => day - from + margin
export const names = ['time', 'length', 'flexibleStart', 'text'] as const

export const planOn = ({ plans }: Series, day: number) =>
  Object.fromEntries(names.map((name) => [name, plans[name][place(day)]!.value])) as unknown as Plan

export const isPlanned = (series: Series, day: number) =>
  day >= series.first &&
  fits(series.rules[place(day)]!.value, day) &&
  (series.end === null || instantOf(day, planOn(series, day).time) < series.end)

/** Reaches over later changes of other values, and stops where this one was changed later. */
const setFrom = <T>(days: Days<T>, day: number, value: T) =>
  days.map((entry, index) => (index >= place(day) && entry.since <= day ? { value, since: day } : entry))

const allDays = <T>(value: T): Days<T> =>
  Array.from({ length: to - from + 2 * margin }, () => ({ value, since: 0 }))

export const newSeries = (
  id: number,
  { time, length, flexibleStart, text }: Plan,
  rule: Rule,
  end: number | null,
) => ({
  id,
  first: rule.countedFrom,
  end,
  plans: {
    time: allDays(time),
    length: allDays(length),
    flexibleStart: allDays(flexibleStart),
    text: allDays(text),
  },
  rules: allDays(rule),
  gone: new Set<number>(),
})

export const isOpen = ({ status, isHelped }: Visit) => status === 'NOT_STARTED' && !isHelped
export const isChangedAlone = ({ standsFor, day, ...visit }: Visit, series: Series) =>
  day !== standsFor || names.some((name) => visit[name] !== planOn(series, standsFor)[name])

const movedWeekday = (frequency: string, from: number, to: number) =>
  frequency.replace(/^weekdays: ([\d,]+)/, (_, days: string) => {
    const moved = days.split(',').map((day) => (Number(day) === weekday(from) ? weekday(to) : Number(day)))
    return `weekdays: ${[...new Set(moved)].toSorted((one, other) => one - other).join()}`
  })

/** What "all following" makes of a series, and for which day each later stored visit stands then: null for none. */
export function follow(
  old: Series,
  visits: Visit[],
  before: Visit,
  next: Visit,
  { frequency, end }: { frequency: string | null; end: number | null },
) {
  const { standsFor: own } = before
  const rule = old.rules[place(own)]!.value
  const moveFrom = isPlanned(old, own) ? own : before.day
  const moveTo = before.day === next.day ? moveFrom : next.day
  const series: Series = { ...old, end, plans: { ...old.plans }, gone: new Set(old.gone) }
  if (frequency) {
    for (const name of names)
      if (before[name] !== next[name]) series.plans[name] = setFrom(old.plans[name], own, next[name])
    const isNewRule = frequency !== rule.frequency
    if (isNewRule || moveFrom !== moveTo) {
      const moved = isNewRule ? frequency : movedWeekday(frequency, moveFrom, moveTo)
      series.rules = setFrom(old.rules, own, { frequency: moved, countedFrom: moveTo })
    }
  } else {
    series.end = Math.min(old.end ?? Infinity, instantOf(own, 0) - 1)
  }

  const later = visits.filter((visit) => visit.series === old && visit.standsFor > own)
  const stays = ({ standsFor }: Visit) => isPlanned(series, standsFor) || !isPlanned(old, standsFor)
  const stayingOn = (day: number) => later.find((visit) => visit.standsFor === day && stays(visit))
  const there = stayingOn(moveTo)
  const mayTakePlace = !there || (isOpen(there) && !isChangedAlone(there, old))
  const lands =
    moveTo > own && moveTo !== moveFrom && isPlanned(series, moveTo) && mayTakePlace ? moveTo : own
  const isFree = (day: number) =>
    day > own && day !== lands && isPlanned(series, day) && !old.gone.has(day) && !stayingOn(day)
  const days = later.map((visit) => {
    const moved = visit.standsFor + moveTo - moveFrom
    if (stays(visit)) return visit.standsFor === lands ? null : visit.standsFor
    return isOpen(visit) && isFree(moved) ? moved : null
  })

  for (const day of old.gone) {
    const moved = day + moveTo - moveFrom
    if (day <= own || isPlanned(series, day) || !isPlanned(series, moved) || isPlanned(old, moved)) continue
    series.gone.delete(day)
    series.gone.add(moved)
  }
  if (lands !== own && isPlanned(series, own)) series.gone.add(own)
  return { series, lands, later: later.map((visit, index) => ({ visit, day: days[index]! })) }
}

/** The visit with what has changed in its series; what had been changed for it alone stays. */
export function replan(visit: Visit, old: Series, series: Series, day: number) {
  const [before, after] = [planOn(old, visit.standsFor), planOn(series, day)]
  for (const name of names) if (visit[name] === before[name]) Object.assign(visit, { [name]: after[name] })
  if (visit.day === visit.standsFor) visit.day = day
  visit.standsFor = day
}

/** By how many days the nights move when a visit only gets to the other side of midnight; else 0. */
export function nightMove(series: Series, before: Visit, next: Visit) {
  const { standsFor: own } = before
  const days = next.day - (isPlanned(series, own) ? own : before.day)
  const shift = days * 24 * 60 + next.time - planOn(series, own).time
  const isMoved = before.day !== next.day || before.time !== next.time
  return isMoved && Math.abs(days) === 1 && Math.abs(shift) < 6 * 60 ? days : 0
}

const movedRule = (rule: Rule, days: number): Rule => ({
  frequency: rule.frequency.replace(/^weekdays: ([\d,]+)/, (_, weekdays: string) => {
    const moved = weekdays.split(',').map((day) => ((Number(day) - 1 + days + 7) % 7) + 1)
    return `weekdays: ${moved.toSorted((one, other) => one - other).join()}`
  }),
  countedFrom: rule.countedFrom + days,
  nights: { of: rule, days },
})

/** The same as `follow` for nights that move past midnight, up to the first one with a time of its own. */
export function followNights(old: Series, before: Visit, next: Visit, days: number, end: number | null) {
  const { standsFor: own } = before
  const isNewEnd = end !== old.end
  const all = old.rules.map((_, index) => index + from - margin)
  const ownTime = all.find((day) => day > own && old.plans.time[place(day)]!.since > own) ?? Infinity
  const until = all.some((day) => day >= ownTime && isPlanned({ ...old, end }, day) && !old.gone.has(day))
    ? ownTime
    : Infinity
  const isMoving = (night: number) => night > own && night < until
  const dayAfter = (night: number) => (isMoving(night) ? night + days : night)

  /** What holds for each day, from the night that it has by now. */
  const moved = <T>(list: Days<T>): Days<T> =>
    all.map((day) => {
      const night = day < own || day >= until ? day : Math.min(Math.max(day - days, own), until - 1)
      const { value, since } = list[place(night)] ?? list.at(-1)!
      return { value, since: dayAfter(since) }
    })
  const series: Series = { ...old, plans: { ...old.plans }, gone: new Set() }
  for (const name of names) {
    const isChanged = before[name] !== next[name]
    series.plans[name] = moved<unknown>(
      old.plans[name].map((entry, index) =>
        isChanged && all[index]! >= own && entry.since <= own ? { value: next[name], since: own } : entry,
      ),
    )
  }
  series.rules = moved(old.rules).map(({ value, since }, index) => {
    if (all[index]! < own) return { value, since }
    const isMoved = all[index]! < until
    return { value: isMoved ? movedRule(value, days) : value, since: Math.max(since, isMoved ? own : until) }
  })
  if (isNewEnd) series.end = end
  else if (end !== null && until === Infinity) {
    const clock = end + (end < clockChange ? 3_600_000 : 0)
    series.end = instantOf(days, clock / 60_000)
  }
  const last = days > 0 && until < Infinity ? until - 1 : null
  for (const day of old.gone) if (day !== last) series.gone.add(dayAfter(day))
  const emptied = days > 0 ? own : until - 1
  if (emptied < Infinity && isPlanned(series, emptied)) series.gone.add(emptied)

  /** The visit of the last night that moves: it comes to the day of one that stays, and stands for itself. */
  const lastNight = (visit: Visit): Visit => {
    if (!isOpen(visit)) return visit
    const planned = planOn(old, visit.standsFor)
    const result = { ...visit }
    for (const name of names) {
      const isChanged = before[name] !== next[name] && old.plans[name][place(visit.standsFor)]!.since <= own
      if (isChanged && visit[name] === planned[name]) Object.assign(result, { [name]: next[name] })
    }
    if (visit.day === visit.standsFor && visit.time === planned.time) result.day += days
    return result
  }
  const isOver = ({ standsFor }: Visit) =>
    isNewEnd && isPlanned(old, standsFor) && !isPlanned(series, dayAfter(standsFor))
  return { series, dayAfter, isOver, last, lastNight }
}

/** A later night's visit with what has changed in its series; with a time of its own it stays on its side of midnight. */
export function replanNight(visit: Visit, old: Series, series: Series, day: number) {
  const { day: ownDay, time } = visit
  const hasOwnTime = time !== planOn(old, visit.standsFor).time
  replan(visit, old, series, day)
  if (hasOwnTime) visit.day = ownDay
}
