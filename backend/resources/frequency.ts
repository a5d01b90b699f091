import type { Occurrence } from '../../src/common/occurrences'
import type { Backend } from '../backend'
import { daysOf, readFrequency } from '../frequency'
import { illegal } from '../refusal'
import { all } from '../roles'
import { clockLength, slotOn } from '../visits/seriesPlan'
import { instantFrom, recordFrom } from '../wire'
import { localTime } from '../zone'

type Asked = Record<'startDate' | 'endDate' | 'frequency', unknown>

/** Tells on which days a repetition falls. */
export function frequency({ route, organisation }: Backend) {
  /** The first occurrence that is at least `daysLater` days after a start, at the same clock time. */
  function occurrenceFrom(body: unknown, daysLater: number): Occurrence {
    const asked = recordFrom<Asked>(body)
    const start = instantFrom(asked.startDate)
    const rule = readFrequency(asked.frequency)
    if (start === null || !rule) throw illegal('A start and a repetition are needed')
    const { zone } = organisation
    const { day, time } = localTime(start, zone)
    const next = daysOf(rule, day, day + daysLater).next().value as number
    const length = clockLength(start, instantFrom(asked.endDate) ?? start, zone)
    const { slotStartTime, slotEndTime } = slotOn({ time, length, flexibleStart: 0 }, next, zone)
    return { startDate: slotStartTime, endDate: slotEndTime }
  }

  route('POST', 'api/v2/frequency/nextOccurrence', all, ({ body }) => occurrenceFrom(body, 1))
  route('POST', 'api/v2/frequency/firstAvailableOccurrence', all, ({ body }) => {
    const { startDate } = occurrenceFrom(body, 0)
    return { startDate }
  })
}
