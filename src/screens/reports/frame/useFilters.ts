import { useEffect, useState } from 'react'
import { now } from '../../../common/clock'
import {
  getDateFromModelDateString,
  getDayAfter,
  getModelDateString,
  getMonthStart,
  onCompanyClock,
} from '../../../common/dates'
import { reqres } from '../../../common/events'
import { vl } from '../../../common/vl'
import type { Days } from '../requests'

/** Means "no choice" in an address. */
const all = 'all'

export type Given<Name extends string> = { [N in Name]?: string }

export interface Filters<Name extends string = string> {
  days: Days
  /** Null means no choice. */
  values: Record<Name, string | null>
  change: (changes: Partial<Record<Name, string | null>>) => void
}

const isDay = (text: string | null | undefined): text is string =>
  /^\d{4}-\d\d-\d\d$/.test(text ?? '') && getModelDateString(getDateFromModelDateString(text)) === text

/** The usual days: a month is closed once it is over. */
const lastMonth = (): Days => {
  const start = getMonthStart(onCompanyClock(now()))
  return {
    startDate: getModelDateString(getMonthStart(getDayAfter(start, -1))),
    endDate: getModelDateString(getDayAfter(start, -1)),
  }
}

export const thisMonth = (): Days => ({
  startDate: getModelDateString(getMonthStart(onCompanyClock(now()))),
  endDate: getModelDateString(onCompanyClock(now())),
})

/** Reads the filters of an address. If its days are invalid or in the wrong order, takes the usual ones. */
export function readFilters<Name extends string>(
  names: readonly Name[],
  given: Given<Name>,
  usualDays: () => Days,
) {
  const values = Object.fromEntries(
    names.map((name) => [name, !given[name] || given[name] === all ? null : given[name]]),
  ) as Record<Name, string | null>
  const { startDate, endDate } = values as Partial<Days>
  const areDays = isDay(startDate) && isDay(endDate) && startDate <= endDate
  return { ...values, ...(!areDays && usualDays()) }
}

/** A report that is opened without any choice starts with the team chosen in the menu. */
function withMenuTeam<Name extends string>(names: readonly Name[], given: Given<Name>): Given<Name> {
  const { teamId, startDate } = given as Given<string>
  const hasTeam = (names as readonly string[]).includes('teamId')
  return !hasTeam || teamId || startDate ? given : { ...given, teamId: reqres.request('menu:selectedTeam') }
}

/** The address that opens the same report with these choices. */
export const getReportAddress = (path: string, values: readonly (string | null | undefined)[]) =>
  [path, ...values.map((value) => encodeURIComponent(value ?? all))].join('/')

/**
 * The filters of a report. The address always holds them, so that a link or a reload shows the same. `names` has the
 * order of the address; a filter that the report doesn't have is written as no choice.
 */
export function useFilters<Name extends string>(
  path: string | ((values: Record<Name, string | null>) => string),
  names: readonly Name[],
  given: Given<Name>,
  usualDays = lastMonth,
): Filters<Name> {
  const [values, setValues] = useState(() => readFilters(names, withMenuTeam(names, given), usualDays))
  const address =
    typeof path === 'string'
      ? getReportAddress(
          path,
          names.map((name) => values[name]),
        )
      : path(values)
  useEffect(() => void vl.router?.navigateTab(address, { replace: true }), [address])
  return {
    days: values as unknown as Days,
    values,
    change: (changes) => setValues((last) => ({ ...last, ...changes })),
  }
}
