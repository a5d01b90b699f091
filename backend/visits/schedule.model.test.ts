import { expect, test } from 'vitest'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { randomNumbers } from '../randomNumbers.fixture'
import { testOrganisation } from './organisation.fixture'
import {
  endBefore,
  follow,
  from,
  instantOf,
  isOpen,
  isPlanned,
  names,
  newSeries,
  type Plan,
  planOn,
  replan,
  type Series,
  to,
  type Visit,
} from './seriesModel.fixture'

const frequencies = [
  'days: 1',
  'days: 2',
  'days: 3',
  'weekdays: 1,3,5',
  'weekdays: 1,2,3,4,5',
  'weekdays: 2,4;weeks: 2',
  'weekdays: 1,7;weeks: 2',
  'weeks: 1',
  'weeks: 2',
  'months: 1',
]

/** Yields the visits of the back end and of the model after each edit. */
async function* run(seed: number, steps: number) {
  const { as, ids } = testOrganisation()
  const manager = as('manager')
  const random = randomNumbers(seed)
  const pick = <T>(list: readonly T[]) => list[random(list.length)]!
  const series: Series[] = []
  let visits: Visit[] = []
  let serviceEnd = Infinity
  const history: string[] = []
  const copiesOf = new Map<number, VisitRecord[]>()

  const randomPlan = (text: string): Plan => {
    const isNight = random(5) === 0
    return {
      time: isNight ? pick([22 * 60, 23 * 60 + 30, 15]) : 6 * 60 + 15 * random(60),
      length: isNight ? 8 * 60 : 15 * (1 + random(6)),
      flexibleStart: 15 * random(4),
      text,
    }
  }

  const timesOf = ({ day, time, length, flexibleStart }: Visit) => {
    const slotStartTime = instantOf(day, time)
    const end = instantOf(day, time + length)
    const slotEndTime = instantOf(day, time + length + flexibleStart)
    return { slotStartTime, slotEndTime, duration: (end - slotStartTime) / 60_000 }
  }

  const isInService = (day: number, time: number) => instantOf(day, time) <= serviceEnd

  function expected() {
    const planned = series.flatMap((one) => {
      const stored = new Set(visits.filter((visit) => visit.series === one).map(({ standsFor }) => standsFor))
      const days = Array.from({ length: to - from + 20 }, (_, index) => from - 10 + index)
      return days
        .filter((day) => isPlanned(one, day) && !one.gone.has(day) && !stored.has(day))
        .filter((day) => isInService(planOn(one, day).day, planOn(one, day).time))
        .map((day) => ({ ...planOn(one, day), id: 0, series: one, standsFor: day, ...untouched }))
    })
    const isToBeMade = (visit: Visit) =>
      visit.carers.length || !isOpen(visit) || isInService(visit.day, visit.time)
    return [...visits.filter(isToBeMade), ...planned].filter(({ day }) => day >= from && day < to)
  }
  const untouched = { carers: [], status: 'NOT_STARTED', isHelped: false }
  const lineOf = (visit: Visit) => {
    const { slotStartTime, slotEndTime, duration } = timesOf(visit)
    const { carers, status, isHelped, text } = visit
    const end = visit.series?.end ?? null
    const planned = carers.length && [slotStartTime, slotStartTime + duration * 60_000]
    return JSON.stringify([
      visit.id,
      slotStartTime,
      slotEndTime,
      duration,
      text,
      status,
      isHelped,
      carers,
      planned,
      end,
    ])
  }
  const lineOfRecord = (record: VisitRecord) => {
    const { slotStartTime, slotEndTime, duration, recurrence } = record.recurrenceInfo
    const { id, description, status, plannedStartTime, plannedEndTime } = record
    const carers = record.nurse_id ? [record.nurse_id, ...record.additionalUsers] : []
    const isHelped = record.additionalNurseActivities.some((part) => part.status !== 'NOT_STARTED')
    const planned = carers.length && [plannedStartTime, plannedEndTime]
    const end = recurrence.seriesEndTime
    return JSON.stringify([
      id ?? 0,
      slotStartTime,
      slotEndTime,
      duration,
      description,
      status,
      isHelped,
      carers,
      planned,
      end,
    ])
  }

  async function ask(method: 'post' | 'put', path: string, sent: object, status = 200) {
    const answer = await manager[method](path, sent)
    if (answer.status !== status) throw new Error(`${answer.status} ${JSON.stringify(answer.body)}`)
    return answer.body
  }
  const save = (record: VisitRecord, scope: string, status?: number) =>
    ask(
      record.id ? 'put' : 'post',
      `api/v2/visits${record.id ? `/${record.id}` : ''}${scope}`,
      record,
      status,
    )

  function recordWith(record: VisitRecord, visit: Visit): VisitRecord {
    const times = timesOf(visit)
    const [main = null, ...additionalUsers] = visit.carers
    const plannedStartTime = main && times.slotStartTime
    const plannedEndTime = main && times.slotStartTime + times.duration * 60_000
    const recurrenceInfo = { ...record.recurrenceInfo, ...times }
    return {
      ...record,
      description: visit.text,
      nurse_id: main,
      additionalUsers,
      plannedStartTime,
      plannedEndTime,
      recurrenceInfo,
    }
  }

  function changed(visit: Visit, step: number): Visit {
    const next = { ...visit }
    const plan = randomPlan(`Changed in ${step}`)
    const isNight = visit.time >= 22 * 60 || visit.time < 60
    if (isNight && !random(2)) {
      const days = visit.time < 60 ? -1 : 1
      return { ...next, day: visit.day + days, time: days > 0 ? 15 * random(5) : 23 * 60 + 15 * random(4) }
    }
    const name = pick([...names, 'day', 'day'] as const)
    if (name === 'day') next.day = Math.min(to - 1, Math.max(from, visit.day + random(9) - 4))
    else Object.assign(next, { [name]: plan[name] })
    return next
  }

  async function create(step: number) {
    const plan = randomPlan(`Created in ${step}`)
    const day = from + random(30)
    if (!isInService(day, plan.time)) return 'nothing'
    const visit: Visit = { ...plan, id: 0, series: null, standsFor: day, day, ...untouched }
    const frequency = random(6) ? pick(frequencies) : null
    const end = frequency && !random(3) ? instantOf(day + 1 + random(30), 0) : null
    const recurrence = { frequency, seriesEndTime: end }
    const recurrenceInfo = { ...timesOf(visit), recurrence }
    const sent = { client_id: ids.client, description: plan.text, services: [1], recurrenceInfo }
    const body = await ask('post', 'api/v2/visits', sent)
    if (frequency) {
      const rule = { frequency, countedFrom: day }
      visit.series = newSeries(body.recurrenceInfo.recurrenceId, plan, rule, end)
      series.push(visit.series)
    }
    visits.push({ ...visit, id: body.id })
    return `create ${frequency}`
  }

  async function changeOne(record: VisitRecord, visit: Visit, step: number) {
    const next = changed(visit, step)
    const body = await save(recordWith(record, next), '?updateRecurrence=ONLY_THIS')
    visits = [...visits.filter((one) => one !== visit), { ...next, id: body.id }]
    return `only this: ${next.day - from} ${next.time} ${next.text}`
  }

  /** A single visit starts to repeat. */
  async function repeat(record: VisitRecord, visit: Visit, step: number) {
    visit.text = `Repeated in ${step}`
    const frequency = pick(frequencies)
    const end = random(3) ? null : instantOf(visit.day + 1 + random(30), 0)
    const sent = recordWith(record, visit)
    sent.recurrenceInfo.recurrence = { ...sent.recurrenceInfo.recurrence, frequency, seriesEndTime: end }
    const { recurrenceInfo } = await save(sent, '')
    const rule = { frequency, countedFrom: visit.day }
    visit.series = newSeries(recurrenceInfo.recurrenceId, visit, rule, end)
    visit.standsFor = visit.day
    series.push(visit.series)
    return `repeat ${frequency}`
  }

  async function changeFollowing(record: VisitRecord, visit: Visit, step: number) {
    const series = visit.series!
    const old = { ...series }
    const isRepetition = !random(4)
    const next = isRepetition ? { ...visit } : changed(visit, step)
    const { recurrence } = record.recurrenceInfo
    const frequency = isRepetition && random(2) ? pick([...frequencies, null]) : recurrence.frequency
    const end = !random(isRepetition ? 3 : 9)
      ? pick([null, instantOf(next.day + 1 + random(25), 0)])
      : old.end
    const sent = recordWith(record, next)
    sent.recurrenceInfo.recurrence = { ...recurrence, frequency, seriesEndTime: end }
    const following = follow(series, visits, visit, next, { frequency, end })

    const { allocatedVisits } = await save(sent, '', 409)
    const dropped = following.later.filter(({ day }) => day === null).map((one) => one.visit)
    expect(idsOf(allocatedVisits)).toEqual(idsOf(dropped.filter(({ carers }) => carers.length)))

    const { id } = await save(sent, '?updateRecurrence=ALL_RECURRING')
    Object.assign(series, following.series)
    for (const { visit: one, day } of following.later) {
      if (day === null) continue
      if (isOpen(one)) replan(one, old, series, day)
      else one.standsFor = day
    }
    const { lands } = following
    const place = lands === null ? { series: null, standsFor: 0 } : { series, standsFor: lands }
    const saved = { ...next, id, ...place }
    visits = [...visits.filter((one) => one !== visit && !dropped.includes(one)), saved]
    return `all following: ${next.day - from} ${next.time} ${next.text} ${frequency} ${end}`
  }

  async function deleteSome(record: VisitRecord, visit: Visit) {
    const { series, standsFor } = visit
    const isForAll = series && !random(4)
    const scope = isForAll ? 'ALL_RECURRING' : 'ONLY_THIS'
    await ask('post', `api/v2/visits/delete?updateRecurrence=${scope}`, record)
    if (isForAll) series.end = endBefore(series, standsFor)
    else series?.gone.add(standsFor)
    const goes = (one: Visit) => isForAll && one.series === series && one.standsFor > standsFor && isOpen(one)
    visits = visits.filter((one) => one !== visit && !goes(one))
    return `delete ${scope}`
  }

  async function changeCarers(record: VisitRecord, visit: Visit) {
    const carers = pick([[ids.maeve], [ids.declan], [ids.maeve, ids.declan], [ids.declan, ids.maeve], []])
    if (String(carers) === String(visit.carers)) return 'nothing'
    const sent = recordWith(record, { ...visit, carers })
    const { id } = carers.length
      ? await save(sent, '?updateRecurrence=ONLY_THIS')
      : await ask('put', `api/v2/visits/release/${record.id}`, record)
    visits = [...visits.filter((one) => one !== visit), { ...visit, id, carers }]
    return `carers ${carers}`
  }

  async function cancel(record: VisitRecord, visit: Visit) {
    const sent = { ...record, status: 'CANCELLED' as const }
    const { id } = await save(sent, '?updateRecurrence=ONLY_THIS')
    visits = [...visits.filter((one) => one !== visit), { ...visit, id, status: 'CANCELLED' }]
    return 'cancel'
  }

  /** An offline phone later sends its old copy, without what the office has changed since. */
  async function report(record: VisitRecord, visit: Visit) {
    const [main, helper] = visit.carers
    if (!main) return 'nothing'
    const phone = (carer: number) => as(carer === ids.maeve ? 'maeve' : 'declan')
    const copies = copiesOf.get(record.id!)!.filter(({ nurse_id }) => nurse_id === main)
    const copy = pick([record, ...copies])
    const [part] = copy.additionalNurseActivities.filter(({ nurseId }) => nurseId === helper)
    const status = pick(['STARTED', 'OK'] as const)
    if (part && random(2)) {
      await phone(helper!).put(`api/v1/additionalNurseActivity/${part.id}`, { ...part, status })
      visit.isHelped = true
      return `helper ${status}`
    }
    await phone(main).put(`visits/${record.id}`, { ...copy, status })
    visit.status = status
    return status
  }

  async function changeService() {
    const day = random(2) ? from + 20 + random(30) : null
    serviceEnd = day === null ? Infinity : instantOf(day + 1, 0) - 1
    const serviceEndDate = day && instantOf(day, 12 * 60)
    await ask('put', `clients/${ids.client}`, { clientServiceInformation: { serviceEndDate } })
    return `service until ${day && day - from}`
  }

  for (let step = 0; step < steps; step++) {
    const range = `${instantOf(from, 0)}/${instantOf(to, 0)}`
    const { body } = await manager.get(`api/v2/visits/client/${ids.client}/${range}`)
    const records = (body as VisitRecord[]).filter(
      ({ recurrenceInfo }) => recurrenceInfo.slotStartTime! >= instantOf(from, 0),
    )
    const model = new Map(expected().map((visit) => [lineOf(visit), visit]))
    yield { history, found: records.map(lineOfRecord).toSorted(), expected: [...model.keys()].toSorted() }

    for (const record of records.filter(({ id }) => id))
      copiesOf.set(record.id!, [...(copiesOf.get(record.id!) ?? []), record])
    const open = records.filter((record) => isOpen(model.get(lineOfRecord(record))!))
    if (open.length < 5 || !random(12)) {
      history.push(`${step} ${await create(step)}`)
      continue
    }
    if (!random(15)) {
      history.push(`${step} ${await changeService()}`)
      continue
    }
    const record = pick(open)
    const visit = model.get(lineOfRecord(record))!
    const edits = [changeOne, changeOne, deleteSome, changeCarers, changeCarers, changeCarers, cancel, report]
    const more = visit.series ? Array<typeof changeOne>(5).fill(changeFollowing) : [repeat]
    const edit = pick([...edits, ...more])
    const what = `${visit.id} of ${visit.series?.id}: ${visit.standsFor - from} ${visit.day - from} ${visit.time}`
    history.push(`${step} ${what} ${await edit(record, visit, step)}`)
  }
}

const idsOf = (visits: { id: number | null }[]) =>
  visits.map(({ id }) => id!).toSorted((one, other) => one - other)

// Normally this runs for a few seconds. RUNS=500 STEPS=200 takes a while; SEED sets the first seed.
test(
  'after any edits to series, exactly the visits of a simple model exist',
  { timeout: 3_600_000 },
  async () => {
    const [first, runs, steps] = [process.env.SEED, process.env.RUNS, process.env.STEPS].map(Number)
    for (let seed = first || 1; seed < (first || 1) + (runs || 5); seed++) {
      for await (const { history, found, expected } of run(seed, steps || 60))
        expect({ seed, history, visits: found }).toEqual({ seed, history, visits: expected })
    }
  },
)
