import { getDayOfWeekInBase7, separateFrequency } from '../../../common/frequency'
import { t, tKey } from '../../../common/texts'

export const periods = ['days', 'weeks', 'months', 'years'] as const
export type Period = (typeof periods)[number]

/** How a visit repeats, as the controls show it. */
export interface Repetition {
  mode: 'noFreq' | 'selectDays' | 'customFreq'
  /** 1 = Monday to 7 = Sunday. */
  days: number[]
  /** Repeats every so many weeks, on the selected days. */
  weeks: number
  /** Repeats every so many periods. */
  count: number
  period: Period
}

/** Reads the text of a repetition. If there is none, or none that can be read, the visit's weekday is ready to be chosen. */
export function readRepetition(frequency: string | null | undefined, start: number): Repetition {
  const rule = separateFrequency(frequency) ?? {}
  const period = rule.weekdays ? undefined : periods.toReversed().find((name) => rule[name])
  const custom = Object.keys(rule).length > 0
  return {
    mode: rule.weekdays ? 'selectDays' : custom ? 'customFreq' : 'noFreq',
    days: rule.weekdays ?? [getDayOfWeekInBase7(new Date(start))],
    weeks: Number(rule.weeks ?? 1),
    count: period ? Number(rule[period]) : 1,
    period: period ?? 'days',
  }
}

export function writeRepetition({ mode, days, weeks, count, period }: Repetition): string | null {
  if (mode === 'noFreq') return null
  if (mode === 'customFreq') return `${period}: ${count}`
  if (!days.length) return `weeks: ${weeks}`
  const chosen = days.toSorted((one, other) => one - other).join(',')
  return `weekdays: ${chosen}${weeks > 1 ? `;weeks: ${weeks}` : ''}`
}

/** "Monday, Thursday (Repeats every 2 weeks)" */
export function repetitionInWords(frequency: string | null) {
  const { mode, days, weeks, count, period } = readRepetition(frequency, 0)
  if (mode === 'noFreq') return t('form.schedule.no repeat')
  const every = (times: number, unit: Period) =>
    `${t('form.schedule.repeatsEvery')} ${times} ${t(`form.schedule.${unit}`)}`
  if (mode === 'customFreq') return every(count, period)
  const names = days.map((day) => tKey(`calendar.weekday_${day % 7}`)).join(', ')
  return weeks > 1 ? `${names} (${every(weeks, 'weeks')})` : names
}
