import { TIME_DAY } from '../src/common/constants'
import type { Country } from '../src/model/settings/SettingsRecord'

const utc = (year: number, month: number, day: number) => Date.UTC(year, month - 1, day) / TIME_DAY
/** 0 = Sunday. Day 0 of the count was a Thursday. */
const weekday = (day: number) => (((day + 4) % 7) + 7) % 7
const onOrAfter = (day: number, wanted: number) => day + ((wanted - weekday(day) + 7) % 7)
const lastMonday = (year: number, month: number) => onOrAfter(utc(year, month + 1, 1), 1) - 7

/** Easter Sunday by the Gregorian calendar. */
function easter(year: number) {
  const golden = year % 19
  const century = Math.floor(year / 100)
  const rest = year % 100
  const moon =
    (19 * golden +
      century -
      Math.floor(century / 4) -
      Math.floor((century - Math.floor((century + 8) / 25) + 1) / 3) +
      15) %
    30
  const sunday = (32 + 2 * (century % 4) + 2 * Math.floor(rest / 4) - moon - (rest % 4)) % 7
  const shift = Math.floor((golden + 11 * moon + 22 * sunday) / 451)
  const sum = moon + sunday - 7 * shift + 114
  return utc(year, Math.floor(sum / 31), (sum % 31) + 1)
}

/** In Britain, a holiday at a weekend moves to the next working day that isn't a holiday yet. */
function substitutes(days: [number, string][]): [number, string][] {
  const taken = new Set<number>()
  return days.map(([day, name]) => {
    while ([0, 6].includes(weekday(day)) || taken.has(day)) day++
    taken.add(day)
    return [day, name]
  })
}

const ireland = (year: number): [number, string][] => {
  const brigid = utc(year, 2, 1)
  return [
    [utc(year, 1, 1), "New Year's Day"],
    [weekday(brigid) === 5 ? brigid : onOrAfter(brigid, 1), "St Brigid's Day"],
    [utc(year, 3, 17), "St Patrick's Day"],
    [easter(year) + 1, 'Easter Monday'],
    [onOrAfter(utc(year, 5, 1), 1), 'May Day'],
    [onOrAfter(utc(year, 6, 1), 1), 'June Holiday'],
    [onOrAfter(utc(year, 8, 1), 1), 'August Holiday'],
    [lastMonday(year, 10), 'October Holiday'],
    [utc(year, 12, 25), 'Christmas Day'],
    [utc(year, 12, 26), "St Stephen's Day"],
  ]
}

const britain = (year: number): [number, string][] => [
  ...substitutes([[utc(year, 1, 1), "New Year's Day"]]),
  [easter(year) - 2, 'Good Friday'],
  [easter(year) + 1, 'Easter Monday'],
  [onOrAfter(utc(year, 5, 1), 1), 'Early May bank holiday'],
  [lastMonday(year, 5), 'Spring bank holiday'],
  [lastMonday(year, 8), 'Summer bank holiday'],
  ...substitutes([
    [utc(year, 12, 25), 'Christmas Day'],
    [utc(year, 12, 26), 'Boxing Day'],
  ]),
]

const northernIreland = (year: number): [number, string][] => [
  ...britain(year),
  ...substitutes([[utc(year, 3, 17), "St Patrick's Day"]]),
  ...substitutes([[utc(year, 7, 12), 'Battle of the Boyne']]),
]

const finland = (year: number): [number, string][] => [
  [utc(year, 1, 1), 'Uudenvuodenpäivä'],
  [utc(year, 1, 6), 'Loppiainen'],
  [easter(year) - 2, 'Pitkäperjantai'],
  [easter(year), 'Pääsiäispäivä'],
  [easter(year) + 1, 'Toinen pääsiäispäivä'],
  [utc(year, 5, 1), 'Vappu'],
  [easter(year) + 39, 'Helatorstai'],
  [easter(year) + 49, 'Helluntaipäivä'],
  [onOrAfter(utc(year, 6, 20), 6), 'Juhannuspäivä'],
  [onOrAfter(utc(year, 10, 31), 6), 'Pyhäinpäivä'],
  [utc(year, 12, 6), 'Itsenäisyyspäivä'],
  [utc(year, 12, 25), 'Joulupäivä'],
  [utc(year, 12, 26), 'Tapaninpäivä'],
]

const countries: Record<Country, (year: number) => [number, string][]> = {
  IE: ireland,
  UKIE: ireland,
  GB: britain,
  'GB-NIR': northernIreland,
  FI: finland,
}

export const isCountry = (text: string): text is Country => Object.hasOwn(countries, text)

/** The public holidays of a year, by day (counted from 1 January 1970). */
export const holidaysOf = (country: Country, year: number) =>
  countries[country](year)
    .map(([day, description]) => ({ day, description }))
    .toSorted((one, other) => one.day - other.day)
