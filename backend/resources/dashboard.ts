import type { CombinedAnswer, EfficiencySeries, VolumeSeries } from '../../src/model/combined/RangeCombined'
import { getMissedTimes } from '../../src/model/work/getWorkedTime'
import type { Backend } from '../backend'
import { illegal } from '../refusal'
import { office } from '../roles'
import { hoursBetween, indexHours, lackingHoursBetween, type Hours } from '../visits/hours'
import { idFrom, momentFrom } from '../wire'
import { dayOf, startOfDay } from '../zone'

const longestRange = 400

interface Day extends Hours {
  timestamp: number
  /** Carers' absences within their working time. */
  absences: number
  workingTime: number
}

/** What the office's home page shows: the hours of each day, and how much of the working time goes to clients. */
export function dashboard(backend: Backend) {
  const { route, store, organisation, workTime, absences, teamMembers, now } = backend
  indexHours(store)

  type CountHours = typeof hoursBetween | typeof lackingHoursBetween
  function daysOf({ start, end, team }: Record<string, string>, countHours: CountHours[]) {
    const { zone } = organisation
    const [first, last] = [dayOf(momentFrom(start), zone), dayOf(momentFrom(end), zone)]
    if (last < first || last - first > longestRange) throw illegal('The range cannot be shown')
    const days = Array.from({ length: last - first + 1 }, (_, place): Day => {
      const timestamp = startOfDay(first + place, zone)
      return { timestamp, planned: 0, actual: 0, unassigned: 0, cancelled: 0, absences: 0, workingTime: 0 }
    })
    const dayAt = (instant: number) => days[dayOf(instant, zone) - first]
    const [from, to] = [days[0]!.timestamp, startOfDay(last + 1, zone)]

    const id = team === 'all' ? null : idFrom(team)
    const people =
      id === null
        ? undefined
        : {
            carers: teamMembers.membersOf('carer', id),
            clients: teamMembers.membersOf('client', id),
          }
    for (const hours of countHours.flatMap((count) => [...count(backend, from, to, people)])) {
      const day = dayAt(hours.start)!
      for (const kind of ['planned', 'actual', 'unassigned', 'cancelled'] as const)
        day[kind] += hours[kind] ?? 0
    }

    const away = absences.between(from, to).filter(({ nurseId }) => nurseId)
    const carers = people && new Set(people.carers)
    for (const { nurseId, slotStartTime, slotEndTime } of workTime.slotsBetween(from, to)) {
      const day = dayAt(slotStartTime)
      if (!day || (carers && !carers.has(nurseId!))) continue
      day.workingTime += slotEndTime - slotStartTime
      const own = away.filter((absence) => absence.nurseId === nurseId)
      // Illness during a holiday counts once.
      const missed = getMissedTimes([{ slotStartTime, slotEndTime }], own, (time) => dayOf(time, zone))
      for (const span of missed) day.absences += span.end - span.start
    }
    return days
  }

  route('GET', 'combined/volume/:start/:end/:team', office, ({ params }): CombinedAnswer<VolumeSeries> => ({
    generatedAt: now(),
    data: daysOf(params, [hoursBetween, lackingHoursBetween]).map(({ workingTime, ...day }) => day),
  }))

  route(
    'GET',
    'combined/workEfficiencyRange/:start/:end/:team',
    office,
    ({ params }): CombinedAnswer<EfficiencySeries> => ({
      generatedAt: now(),
      data: daysOf(params, [hoursBetween]).map(({ timestamp, planned, actual, workingTime }) => {
        const shareOf = (time: number) => (workingTime ? (time / workingTime) * 100 : 0)
        return { timestamp, planned: shareOf(planned), actual: shareOf(actual) }
      }),
    }),
  )
}
