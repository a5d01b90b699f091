/** How often a series repeats. "weekdays" are numbers from 1 (Monday) to 7 (Sunday); everything else is text. */
interface FrequencyMap {
  weekdays?: number[]
  weeks?: string | number
  days?: string | number
  months?: string | number
  years?: string | number
}

/** A frequency read from its text. */
type ParsedFrequency = { weekdays?: number[] } & {
  [key in Exclude<keyof FrequencyMap, 'weekdays'>]?: string
}

/** Writes {weekdays: [1, 3], weeks: 2} as "weekdays:1,3;weeks:2". */
export const combineFrequency = (map: FrequencyMap) =>
  Object.entries(map)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => `${key}:${value}`)
    .join(';')

/** Reads a frequency text ("weekdays: 1,3;weeks: 2"). An empty text gives {}, an invalid one null. */
export function separateFrequency(text: string | null | undefined): ParsedFrequency | null {
  const entries: [string, string | number[]][] = []
  for (const part of text ? text.split(';') : []) {
    const pieces = part.split(':')
    if (pieces.length !== 2) return refuse('Invalid frequency part', part)
    const [key, value] = pieces.map((piece) => piece.trim()) as [string, string]
    if (isNothing(key)) return refuse('Missing key for frequency part', part)
    if (isNothing(value)) return refuse('Missing value for frequency part', part)
    if (key === 'weekdays') {
      const weekdays = value.split(',').map(Number)
      if (!weekdays.every((day) => Number.isInteger(day) && day >= 1 && day <= 7))
        return refuse('Invalid frequency weekdays', part)
      entries.push([key, weekdays])
    } else {
      entries.push([key, value])
    }
  }
  return Object.fromEntries(entries) as ParsedFrequency
}

/** Whether a piece is empty or zero. */
const isNothing = (piece: string) => Number(piece) === 0

function refuse(reason: string, part: string) {
  console.warn(`${reason}: ${part}`)
  return null
}

/** 1 = Monday to 7 = Sunday. */
export const getDayOfWeekInBase7 = (date: Date) => date.getDay() || 7
