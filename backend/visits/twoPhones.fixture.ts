import { setClock } from '../../src/common/clock'
import { TIME_DAY, TIME_MINUTE } from '../../src/common/constants'
import { formerFields, type SavedChange } from '../../src/model/visit/changedFields'
import { marksIn } from '../../src/model/service/medicineMark'
import type { ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import type { VisitRecord } from '../../src/model/visit/VisitRecord'
import { randomNumbers } from '../randomNumbers.fixture'
import { at, elements, testOrganisation } from './organisation.fixture'
import { isBegun } from './whoWasThere'

const stepsOfVisit = 30

const linesOf = (text: unknown) => String(text ?? '').split('\n')
const withLine = (text: unknown, line: string) => [text, line].filter(Boolean).join('\n')

/** A carer's phone: its copy keeps what was recorded on it and takes the plan from the office. */
class Phone {
  isOnline = true
  /** The newest save of each record, until the back end has answered it. */
  readonly queue = new Map<string, object & { changes?: SavedChange[] }>()
  /** What the carer has recorded. */
  readonly notes: string[] = []
  /** Notes that the carer has corrected since. */
  readonly gone: string[] = []
  readonly descriptions: string[] = []
  readonly doses: string[] = []
  weight: number | undefined
  start: number | null = null
  end: number | null = null
  isDocumented = false

  constructor(
    readonly name: 'maeve' | 'declan',
    readonly id: number,
    public copy: VisitRecord,
  ) {}

  get part() {
    return this.copy.additionalNurseActivities.find(({ nurseId }) => nurseId === this.id)
  }

  read(answer: VisitRecord) {
    const { copy, id, part } = this
    if (!this.isDocumented) {
      const additionalNurseActivities = answer.additionalNurseActivities.map((one) =>
        one.nurseId === id && this.queue.size && part ? part : one,
      )
      this.copy = { ...answer, additionalNurseActivities }
      return
    }
    const { status, actualStartTime, actualEndTime, notes, serviceValues } = copy
    const isUnderWay = this.queue.size > 0 || status === 'STARTED' || status === 'RESTARTED'
    const isOwnWork = copy.nurse_id === id && isUnderWay
    const additionalUsers = answer.additionalUsers.filter((one) => one !== id)
    this.copy = {
      ...answer,
      ...((isOwnWork || copy.nurse_id === answer.nurse_id) && { status, actualStartTime, actualEndTime }),
      ...(isOwnWork && { nurse_id: id, additionalUsers }),
      notes,
      serviceValues,
    }
  }

  valueOf = (elementId: number) =>
    this.copy.serviceValues?.find(({ serviceElementId }) => serviceElementId === elementId)?.value

  setValue(serviceElementId: number, value: ServiceValueRecord['value'], timestamp: number) {
    this.copy.serviceValues = [
      ...(this.copy.serviceValues ?? []).filter((one) => one.serviceElementId !== serviceElementId),
      { id: null, visitId: this.copy.id, serviceElementId, value, timestamp },
    ]
  }
}

/**
 * Visits of two carers who swap roles, help each other, go offline, send saves again, and go on writing in old copies, while the
 * office plans: at random, but the same for the same seed. Yields what each visit lacks in the end, and how that came about.
 */
export async function* visitsOfTwo(seed: number, steps: number) {
  const { as, backend, ids, plan } = testOrganisation()
  const random = randomNumbers(seed)
  const pick = <T>(list: readonly T[]) => list[random(list.length)]!
  let time = 0
  let count = 0
  setClock({ now: () => time, setTimeout: () => undefined, clearTimeout: () => undefined })

  for (let round = 0; round * stepsOfVisit < steps; round++) {
    time = at('2026-06-01 08:00') + round * TIME_DAY
    const { id } = await plan(`${new Date(time).toISOString().slice(0, 10)} 08:00`, { carers: [ids.maeve] })
    const seen = async () => (await as('manager').get(`visits/${id}`)).body as VisitRecord
    const maeve = new Phone('maeve', ids.maeve, await seen())
    const declan = new Phone('declan', ids.declan, await seen())
    const phones = [maeve, declan]
    const history: string[] = []
    let lastWeight: number | undefined
    let opened: VisitRecord | undefined

    async function send(phone: Phone) {
      for (const [path, sent] of phone.queue) {
        await as(phone.name).put(path, sent)
        if (random(6)) phone.queue.delete(path)
        else history.push(`${phone.name}'s answer is lost`)
      }
    }

    const acts: Record<string, (phone: Phone, text: string) => void> = {
      writes(phone, text) {
        phone.notes.push(text)
        phone.copy.notes = withLine(phone.copy.notes, text)
      },
      changes(phone, text) {
        const old = phone.notes.pop()
        if (old === undefined) return acts.writes!(phone, text)
        phone.gone.push(old)
        phone.notes.push(text)
        phone.copy.notes = phone.copy.notes!.replace(old, text)
      },
      describes(phone, text) {
        phone.descriptions.push(text)
        phone.setValue(elements.note, withLine(phone.valueOf(elements.note), text), time)
      },
      weighs(phone) {
        // A carer who sees a value may replace it, even a colleague's.
        for (const other of phones)
          if (other.weight === phone.valueOf(elements.number)) other.weight = undefined
        lastWeight = phone.weight = count
        phone.setValue(elements.number, count, time)
      },
      gives(phone, name) {
        phone.doses.push(name)
        const mark = { medicineId: count, name, timestamp: new Date(time).toISOString() }
        const marks = [...(marksIn(phone.valueOf(elements.medicines)) ?? []), mark]
        phone.setValue(elements.medicines, JSON.stringify(marks), time)
      },
      ends(phone) {
        phone.end = time
        Object.assign(phone.copy, { status: 'OK', actualEndTime: time })
      },
    }

    /** The main carer documents the visit; an additional one only says when. */
    async function record(phone: Phone) {
      const { copy, part, name } = phone
      const text = `${name} ${++count}`
      const before = structuredClone(copy)
      if (copy.nurse_id === phone.id) {
        if (copy.status === 'NOT_STARTED') {
          phone.start = time
          Object.assign(copy, { status: 'STARTED', actualStartTime: time })
        } else if (copy.status === 'OK') copy.status = 'RESTARTED'
        const act = pick(['writes', 'changes', 'describes', 'weighs', 'gives', 'ends'])
        acts[act]!(phone, text)
        phone.isDocumented = true
        const path = `visits/${id}`
        const earlier = phone.queue.get(path)?.changes ?? []
        const change = { mark: `${count}`, before: formerFields(before, copy) }
        phone.queue.set(path, { ...structuredClone(copy), changes: [...earlier, change] })
        history.push(`${name} ${act} ${count}`)
      } else if (part) {
        const isEnd = isBegun(part)
        Object.assign(part, isEnd ? { status: 'OK', endTime: time } : { status: 'STARTED', startTime: time })
        phone.start = part.startTime
        phone.end = part.endTime
        phone.queue.set(`api/v1/additionalNurseActivity/${part.id}`, structuredClone(part))
        history.push(`${name} helps ${isEnd ? 'until now' : 'from now on'}`)
      }
      if (phone.isOnline) await send(phone)
    }

    async function read(phone: Phone) {
      if (!phone.isOnline) return
      await send(phone)
      phone.read(await seen())
      history.push(`${phone.name} reads`)
    }

    function changeNetwork(phone: Phone) {
      phone.isOnline = !phone.isOnline
      history.push(`${phone.name} is ${phone.isOnline ? 'on' : 'off'}line`)
    }

    /** The office changes the carers; those at work stay, as main or additional ones. */
    async function give() {
      const visit = await seen()
      const carers = pick([[maeve], [declan], [maeve, declan], [declan, maeve]])
      const parts = [{ nurseId: visit.nurse_id, status: visit.status }, ...visit.additionalNurseActivities]
      const atWork = parts.filter(isBegun).map(({ nurseId }) => nurseId!)
      const [nurse_id, ...additionalUsers] = new Set([...carers.map((phone) => phone.id), ...atWork])
      await as('manager').put(`api/v2/visits/${id}`, { ...visit, nurse_id, additionalUsers })
      history.push(`the office gives it to ${carers.map(({ name }) => name)}`)
    }

    /** Somebody in the office opens the visit, and saves it later on. */
    async function edit() {
      const copy = opened
      opened = copy ? undefined : await seen()
      if (copy) await as('manager').put(`api/v2/visits/${id}`, { ...copy, description: `Ring ${count}` })
      history.push(`the office ${copy ? 'saves' : 'opens'} it`)
    }

    type Act = (phone: Phone) => void | Promise<void>
    const all: Act[] = [record, record, record, record, read, read, changeNetwork, give, edit]
    for (let step = 0; step < stepsOfVisit; step++) {
      time += TIME_MINUTE
      await pick(all)(pick(phones))
    }
    for (const phone of phones) while (phone.queue.size) await send(phone)

    const visit = await seen()
    const valueOf = (elementId: number) =>
      visit.serviceValues?.find(({ serviceElementId }) => serviceElementId === elementId)?.value
    const marks = marksIn(valueOf(elements.medicines)) ?? []
    const main = { nurseId: visit.nurse_id, startTime: visit.actualStartTime, endTime: visit.actualEndTime }
    const credited = [main, ...visit.additionalNurseActivities]
    // Hours of a carer whose visit a colleague had already started, and values that were measured again.
    const strays = JSON.stringify(backend.visits.strays.all().filter(({ visitId }) => visitId === id))
    const isOnce = (text: string, line: string) => linesOf(text).filter((one) => one === line).length === 1
    const wrong = phones.flatMap(({ id: nurseId, name, notes, descriptions, doses, weight, start, end }) => {
      const { startTime = null, endTime = null } = credited.find((one) => one.nurseId === nurseId) ?? {}
      const isTold = (moment: number | null, told: number | null) =>
        told === moment || (told === null && strays.includes(String(moment)))
      return [
        ...notes.filter((line) => !isOnce(visit.notes ?? '', line)),
        ...descriptions.filter((line) => !isOnce(String(valueOf(elements.note)), line)),
        ...doses.filter((dose) => !marks.some((mark) => mark.name === dose && mark.nurseId === nurseId)),
        ...(weight === undefined ||
        weight === valueOf(elements.number) ||
        strays.includes(`"value":${weight},`)
          ? []
          : [`${name}'s weight`]),
        ...(isTold(start, startTime) ? [] : [`${name}'s start`]),
        ...(isTold(end, endTime) ? [] : [`${name}'s end`]),
      ]
    })
    wrong.push(...phones.flatMap(({ gone }) => gone.filter((line) => linesOf(visit.notes).includes(line))))
    if (valueOf(elements.number) !== lastWeight) wrong.push(`weight ${lastWeight}`)
    yield wrong.length ? [...wrong, ...history, JSON.stringify({ ...visit, recurrenceInfo: undefined })] : []
  }
}
