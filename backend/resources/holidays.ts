import { TIME_DAY } from '../../src/common/constants'
import type { Country, HolidayRecord } from '../../src/model/settings/SettingsRecord'
import type { Backend } from '../backend'
import { asText, kept, readFields } from '../fields'
import { holidaysOf, isCountry } from '../holidays'
import { illegal, unknown } from '../refusal'
import { admin, all } from '../roles'
import { dayFrom, idFrom, noonOf } from '../wire'
import { holidayTable, holidayYearTable, type Kept } from '../catalogueTables'

export const yearOf = (day: number) => new Date(day * TIME_DAY).getUTCFullYear()

/** A country's holidays from last year to next year. Adds those of a year that nobody has asked for yet. */
export function publicHolidays({ store, organisation, now }: Backend, country: Country): HolidayRecord[] {
  const table = holidayTable(store)
  const { zone } = organisation
  const thisYear = yearOf(dayFrom(now(), zone)!)
  const years = [thisYear - 1, thisYear, thisYear + 1]
  const filledYears = holidayYearTable(store)
  const filled = new Set(filledYears.where('country = ?', country).map(({ year }) => year))
  const held = () => table.where('country = ?', country)
  for (const year of years) {
    if (filled.has(year)) continue
    const own = new Set(held().map(({ date }) => dayFrom(date, zone)))
    for (const { day, description } of holidaysOf(country, year)) {
      if (!own.has(day)) table.insert({ country, date: noonOf(day, zone)!, type: 'PUBLIC', description })
    }
    filledYears.insert({ country, year })
  }
  return held()
    .filter(({ date, removed }) => !removed && years.includes(yearOf(dayFrom(date, zone)!)))
    .map(({ removed: _, ...holiday }) => holiday)
    .toSorted((one, other) => one.date - other.date)
}

export function holidays(backend: Backend) {
  const { route, store, organisation } = backend
  const table = holidayTable(store)
  const path = 'settings/global/publicHolidays'

  const find = (id: string) => {
    const holiday = table.get(idFrom(id))
    if (!holiday) throw unknown(2000, 'There is no such holiday')
    return holiday
  }

  const read = (body: unknown, stored: Omit<HolidayRecord, 'id'> & { id?: number }) => {
    const date = (value: unknown) => noonOf(dayFrom(value, organisation.zone), organisation.zone) ?? 0
    const holiday = readFields(body, stored, {
      id: kept,
      country: asText,
      date,
      type: asText,
      description: asText,
    })
    if (!holiday.date || !isCountry(holiday.country ?? ''))
      throw illegal('A holiday needs a country and a date')
    return holiday
  }

  route('GET', `${path}/:country`, all, ({ params }) => {
    const country = params.country === 'null' ? organisation.record.country : params.country!
    if (!isCountry(country)) throw illegal(`"${country}" is no country`)
    return publicHolidays(backend, country)
  })
  route('POST', path, admin, ({ body }) => {
    const { country } = organisation.record
    return table.insert(read(body, { country, date: 0, type: 'PUBLIC', description: '' }))
  })
  route('PUT', `${path}/:id`, admin, ({ body, params }) =>
    table.update(read(body, find(params.id!)) as Kept<HolidayRecord>),
  )
  route('DELETE', `${path}/:id`, admin, ({ params }) => {
    table.update({ ...find(params.id!), removed: true })
  })
}
