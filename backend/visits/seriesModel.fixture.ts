import { TIME_DAY, TIME_HOUR, TIME_MINUTE } from '../../src/common/constants'

/**
 * A simple model of how a series should behave. Days are counted from 1 January 1970, times in clock minutes. In a series
 * they count from 0:00 of the visit's day in it, so a night visit may begin at 24:15.
 */

const minutes = 24 * 60
const dayNumber = (text: string) => Date.parse(text) / TIME_DAY
export const [from, to] = [dayNumber('2026-10-05'), dayNumber('2026-11-30')]
const clockChange = Date.parse('2026-10-25T01:00Z')

/** In Dublin, where clocks go back an hour within the range. */
export function instantOf(day: number, time: number) {
  const utc = day * TIME_DAY + time * TIME_MINUTE
  return utc - TIME_HOUR < clockChange ? utc - TIME_HOUR : utc
}

export interface Plan {
  time: number
  length: number
  flexibleStart: number
  text: string
}
interface Rule {
  /** Applies to the days on which the visits took place when it was chosen, `daysAfter` days after their days in the series. */
  frequency: string
  countedFrom: number
  daysAfter: number
}
/** What applies from which day on. */
type Marks<T> = { from: number; value: T }[]
export interface Series {
  id: number
  first: number
  end: number | null
  plans: Record<keyof Plan, Marks<any>>
  rules: Marks<Rule>
  gone: Set<number>
}
/** A stored visit. It stands for a day of its series, or only for itself. */
export interface Visit extends Plan {
  id: number
  series: Series | null
  standsFor: number
  day: number
  /** The main carer first, then the additional ones. */
  carers: number[]
  status: string
  /** An additional carer has begun. */
  isHelped: boolean
}

const weekday = (day: number) => ((((day + 3) % 7) + 7) % 7) + 1
const monday = (day: number) => day - weekday(day) + 1
const isMultiple = (number: number, of: number) => number % of === 0

function fits({ frequency, countedFrom, daysAfter }: Rule, named: number) {
  const day = named + daysAfter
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
  const date = (number: number) => new Date(number * TIME_DAY).getUTCDate()
  return date(day) === date(countedFrom) || (date(day + 1) === 1 && date(day) < date(countedFrom))
}

export const names = ['time', 'length', 'flexibleStart', 'text'] as const

const holds = <T>(marks: Marks<T>, day: number) => marks.findLast(({ from }) => from <= day)!.value
/** Later changes of the same value stay. */
const setFrom = <T>(marks: Marks<T>, from: number, value: T): Marks<T> =>
  [...marks.filter((mark) => mark.from !== from), { from, value }].toSorted(
    (one, other) => one.from - other.from,
  )

/** The same, each beginning on the day that `beginOf` gives. */
const beginning = <T>(marks: Marks<T>, beginOf: (from: number) => number) =>
  marks.reduce<Marks<T>>((sum, { from, value }) => setFrom(sum, beginOf(from), value), [])
const plansBeginning = (plans: Series['plans'], beginOf: (from: number) => number) =>
  Object.fromEntries(names.map((name) => [name, beginning(plans[name], beginOf)])) as Series['plans']

const daysAfter = (series: Series, day: number) => Math.floor(holds(series.plans.time, day) / minutes)

/** What a series plans for one of its days, with the calendar day and the clock time of the visit. */
export function planOn(series: Series, named: number): Plan & { day: number } {
  const plan = Object.fromEntries(
    names.map((name) => [name, holds(series.plans[name], named)]),
  ) as unknown as Plan
  const days = daysAfter(series, named)
  return { ...plan, day: named + days, time: plan.time - days * minutes }
}

const startOn = (series: Series, named: number) => {
  const { day, time } = planOn(series, named)
  return instantOf(day, time)
}

export const isPlanned = (series: Series, day: number) =>
  day >= Math.min(series.first, series.rules[1]?.from ?? Infinity) &&
  fits(holds(series.rules, day), day) &&
  (series.end === null || startOn(series, day) < series.end)

export const newSeries = (
  id: number,
  { time, length, flexibleStart, text }: Plan,
  rule: Omit<Rule, 'daysAfter'>,
  end: number | null,
): Series => {
  const always = <T>(value: T) => [{ from: -Infinity, value }]
  return {
    id,
    first: rule.countedFrom,
    end,
    plans: {
      time: always(time),
      length: always(length),
      flexibleStart: always(flexibleStart),
      text: always(text),
    },
    rules: always({ ...rule, daysAfter: 0 }),
    gone: new Set<number>(),
  }
}

export const isOpen = ({ status, isHelped }: Visit) => status === 'NOT_STARTED' && !isHelped
const isChangedAlone = ({ standsFor, ...visit }: Visit, series: Series) =>
  ([...names, 'day'] as const).some((name) => visit[name] !== planOn(series, standsFor)[name])

const withWeekdays = (frequency: string, change: (day: number) => number) =>
  frequency.replace(/^weekdays: ([\d,]+)/, (_, days: string) => {
    const changed = days.split(',').map((day) => weekday(change(Number(day)) - 4))
    return `weekdays: ${[...new Set(changed)].toSorted((one, other) => one - other).join()}`
  })

/** The repetition by the days on which the visits take place. */
function shownFrequency(series: Series, day: number) {
  const rule = holds(series.rules, day)
  const days = daysAfter(series, day) - rule.daysAfter
  return withWeekdays(rule.frequency, (one) => one + days)
}

/** The end of the series when this visit and all later ones are deleted. */
export function endBefore(series: Series, day: number) {
  const [stands, earlier] = [planOn(series, day).day, planOn(series, day - 1).day]
  // The previous night's visit is on the same day.
  const end = earlier === stands ? startOn(series, day) : instantOf(stands, 0) - 1
  return Math.min(series.end ?? Infinity, end)
}

/** How "all following" changes a series, and to which day each later stored visit belongs then: null for dropped ones. */
export function follow(
  old: Series,
  visits: Visit[],
  before: Visit,
  next: Visit,
  { frequency, end }: { frequency: string | null; end: number | null },
) {
  const { standsFor: own } = before
  const later = visits.filter((visit) => visit.series === old && visit.standsFor > own)
  const isOnlyPlanned = (visit: Visit) => isOpen(visit) && !isChangedAlone(visit, old)
  if (!frequency) {
    const series = { ...old, end: endBefore(old, own), gone: new Set(old.gone).add(own) }
    return {
      series,
      lands: null,
      later: later.map((visit) => {
        const goes = isOnlyPlanned(visit) && isPlanned(old, visit.standsFor)
        return { visit, day: goes ? null : visit.standsFor }
      }),
    }
  }
  const isNewRule = frequency !== shownFrequency(old, own)
  const after = daysAfter(old, own)
  const moveFrom = isPlanned(old, own) ? own : before.day - after
  const isMoved = before.day !== next.day || before.time !== next.time
  const night = (next.day - moveFrom) * minutes + next.time
  const isSameNight =
    isMoved &&
    !isNewRule &&
    next.day !== moveFrom + after &&
    Math.abs(night - holds(old.plans.time, own)) < 6 * 60
  const moveTo = isSameNight || before.day === next.day ? moveFrom : next.day - after
  const days = moveTo - moveFrom

  const isTaken = (day: number) =>
    (isPlanned(old, day) && !old.gone.has(day)) ||
    visits.some((visit) => visit.series === old && visit.standsFor === day)
  const between = Array.from({ length: Math.max(own - moveTo, 0) }, (_, index) => moveTo + index)
  const begin = days < 0 && !between.some(isTaken) ? Math.min(own, moveTo) : own

  // Changes that began with this visit still do.
  const pulled = (from: number) => (from <= own ? Math.min(from, begin) : from)
  const keptRules = beginning(isNewRule ? old.rules.filter(({ from }) => from <= own) : old.rules, pulled)
  const keptPlans = plansBeginning(old.plans, pulled)
  const moved = withWeekdays(frequency, (day) =>
    day === weekday(moveFrom + after) ? weekday(moveTo + after) : day,
  )
  const rule = {
    frequency: isNewRule ? frequency : moved,
    countedFrom: moveTo + after,
    daysAfter: after,
  }
  const isOtherRule = isNewRule || days !== 0
  const changes = names
    .filter((name) => before[name] !== next[name] || (name === 'time' && isSameNight))
    .map((name) => {
      const time = isSameNight ? night : next.time + after * minutes
      return [name, name === 'time' ? time : next[name]] as const
    })
  const withChanges = (plans: Series['plans']) => ({
    ...plans,
    ...Object.fromEntries(changes.map(([name, value]) => [name, setFrom(plans[name], begin, value)])),
  })
  const series: Series = {
    ...old,
    plans: withChanges(keptPlans),
    rules: isOtherRule ? setFrom(keptRules, begin, rule) : old.rules,
    gone: new Set(old.gone),
  }
  series.end = end === old.end ? endAfterMove(old, series) : end

  // Changes that began with a later visit still begin with it.
  const movesAlong = (day: number) =>
    isPlanned(old, day) && !isPlanned(series, day) && isPlanned(series, day + days)
  const beginOf = (from: number) => {
    if (!days || from <= own) return from
    const endless = { ...old, end: null }
    const first = Array.from({ length: 400 }, (_, index) => from + index).find((day) =>
      isPlanned(endless, day),
    )
    return first !== undefined && movesAlong(first) ? first + days : from
  }
  const rules = isOtherRule ? setFrom(beginning(keptRules, beginOf), begin, rule) : old.rules
  const plans = withChanges(plansBeginning(keptPlans, beginOf))

  const stays = ({ standsFor }: Visit) => isPlanned(series, standsFor) || !isPlanned(old, standsFor)
  const stayingOn = (day: number) => later.find((visit) => visit.standsFor === day && stays(visit))
  const there = stayingOn(moveTo)
  const mayTakePlace = !there || isOnlyPlanned(there)
  const takesPlace = moveTo > own && days !== 0 && isPlanned(series, moveTo) && mayTakePlace
  // Moved back among earlier visits of its series, it leaves the series.
  const isApart = days !== 0 && moveTo < own && begin === own && isPlanned(series, own)
  const lands = isApart ? null : begin < own || takesPlace ? moveTo : own
  const isFree = (day: number) =>
    day > begin && day !== lands && isPlanned(series, day) && !old.gone.has(day) && !stayingOn(day)
  const places = later.map((visit) => {
    const { standsFor } = visit
    if (stays(visit)) return { visit, day: standsFor === lands ? null : standsFor }
    const moved = standsFor + days
    // A visit that is over, cancelled or changed on its own keeps its day for good.
    return { visit, day: isFree(moved) ? moved : isOnlyPlanned(visit) ? null : standsFor }
  })

  for (const day of old.gone) {
    const moved = day + days
    if (day <= own || isPlanned(series, day) || !isPlanned(series, moved) || isPlanned(old, moved)) continue
    series.gone.delete(day)
    series.gone.add(moved)
  }
  if (lands !== null && lands > own && isPlanned(series, own)) series.gone.add(own)
  return { series: { ...series, plans, rules }, lands, later: places }
}

/** When night visits move across midnight, the series still ends with the same night. */
function endAfterMove(old: Series, moved: Series) {
  if (old.end === null) return null
  const clock = old.end + (old.end < clockChange ? TIME_HOUR : 0)
  let last = Math.floor(clock / TIME_DAY) + 10
  while (startOn(old, last) >= old.end) last--
  const days = daysAfter(moved, last) - daysAfter(old, last)
  if (!days) return old.end
  const [start, next] = [startOn(moved, last), startOn(moved, last + 1)]
  return Math.min(Math.max(instantOf(days, clock / TIME_MINUTE), start + TIME_MINUTE), next)
}

/** Applies the changes of its series to a visit; whatever was changed for that visit alone stays. */
export function replan(visit: Visit, old: Series, series: Series, day: number) {
  const [before, after] = [planOn(old, visit.standsFor), planOn(series, day)]
  const isOnItsDay = visit.day === before.day
  const hasItsTime = visit.time === before.time
  for (const name of names) if (visit[name] === before[name]) Object.assign(visit, { [name]: after[name] })
  const nights = after.day - day - (before.day - visit.standsFor)
  if (isOnItsDay) visit.day += day - visit.standsFor
  if (hasItsTime) visit.day += nights
  visit.standsFor = day
}
