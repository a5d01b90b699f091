import { linesOf } from '../../src/common/joinTexts'
import { findMissing } from '../../src/common/suitability'
import type {
  AbsenceRow,
  HeldCertifications,
  MissingCertification,
  WrittenNote,
} from '../../src/model/report/PeopleReport'
import type {
  PersonSum,
  ProductLine,
  ShareRecord,
  SumReport,
  TravelSum,
  VisitReport,
} from '../../src/model/report/VisitReport'
import { marksIn } from '../../src/model/service/medicineMark'
import type { ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import type { ListedShiftRecord } from '../../src/model/work/WorkRecord'
import type { Backend, Call } from '../backend'
import { makeBilling } from '../reports/billing'
import { checkClient, scopeOf, somebodyElse, type Scope, type Subject } from '../reports/scope'
import { keepShares, sharesBetween, type Share } from '../reports/shares'
import { countLeftOut, openStateOf, sharesOf, sumByPerson, sumByProduct } from '../reports/sums'
import { shiftsBetween } from '../reports/workShifts'
import { illegal } from '../refusal'
import { office } from '../roles'
import { carersOf, type Visit } from '../visits/Visit'
import { isRequiring } from '../visits/visitTables'
import { dayFrom, idFrom } from '../wire'
import { dayOf, startOfDay } from '../zone'

/** In days. */
const longestRange = 400

/** How many rows of a list are sent at a time. Other requests wait for at most these. */
const rowsOfPart = 1000

/** The states of a visit, as a list's filter names them. A visit that was settled by hand isn't open any more. */
const isOfStatus: Record<string, (share: Share) => boolean> = {
  NOT_STARTED: (share) => openStateOf(share) === 'notDone',
  STARTED: (share) => openStateOf(share) === 'running',
  UNALLOCATED: (share) => openStateOf(share) === 'unallocated',
  OK: ({ status }) => status === 'OK',
  CANCELLED: ({ status }) => status === 'CANCELLED',
}

/**
 * Which fields of a visit's row name a client or carer: not every reader may know them. A new field doesn't compile until
 * it is listed.
 */
const namedInRow: Record<keyof ShareRecord, Subject | null> = {
  clientId: 'client',
  nurseId: 'carer',
  visitId: null,
  seriesId: null,
  visitTypeId: null,
  serviceFormId: null,
  plannedStartTime: null,
  plannedEndTime: null,
  actualStartTime: null,
  actualEndTime: null,
  status: null,
  billed: null,
  billedByHand: null,
  isInterrupted: null,
  notes: null,
  // `valuesFor` takes care of the people in these.
  serviceValues: null,
}
const peopleInRow = Object.entries(namedInRow).filter(([, kind]) => kind) as [keyof ShareRecord, Subject][]

/** Which carer wrote what. The office may have given the visit to a colleague or corrected the text since. */
function notesOf({ notes, writers = [], nurse_id }: Visit): { by: number | null; text: string }[] {
  const parts: ReturnType<typeof notesOf> = []
  for (const line of linesOf(notes)) {
    const last = parts.at(-1)
    const by = writers.find(([text]) => text === line)?.[1] ?? last?.by ?? writers[0]?.[1] ?? nurse_id
    if (last?.by === by) last.text += `\n${line}`
    else parts.push({ by, text: line })
  }
  return parts
}

/** What the office reads about past periods: hours, bills, absences, notes. All of them count by the same rules. */
export function reports(backend: Backend) {
  const { route, store, organisation, visits, people, clients, absences, diary, workTime } = backend
  keepShares(store)

  /** From the start of the first day to that of the day after the last, by the organisation's clock. */
  function rangeOf({ start, end }: Record<string, string>): [start: number, end: number] {
    const { zone } = organisation
    const [first, last] = [dayFrom(start, zone), dayFrom(end, zone)]
    if (first === null || last === null || last < first || last - first > longestRange)
      throw illegal('The range cannot be shown')
    return [startOfDay(first, zone), startOfDay(last, zone)]
  }

  /** The shares that the request asks for, whatever their state. */
  function* read({ params, query, person }: Call, subject: Subject) {
    const scope = scopeOf(backend, { query, person }, subject)
    const visitTypeId = idFrom(query.visitTypeId)
    // The bills of all contacts, plus those without one, add up to the month.
    const contact = query.serviceFormId === 'none' ? 'none' : idFrom(query.serviceFormId)
    const all = yield* sharesBetween(backend, ...rangeOf(params))
    yield
    const shares = sharesOf(all, scope, subject).filter(
      (share) =>
        (visitTypeId === null || share.visitTypeId === visitTypeId) &&
        (contact === null || (share.serviceFormId ?? 'none') === contact),
    )
    return { scope, shares }
  }

  const subjectOf = ({ by }: Call['query']): Subject => (by === 'carer' ? 'carer' : 'client')

  // Visits

  type InParts = Omit<VisitReport, 'visits'> & { visits: Generator<ShareRecord[]> }

  route('GET', 'api/v2/reports/visits/rangeAll/:start/:end', office, function* (call): Generator<
    void,
    InParts
  > {
    const { query, params } = call
    const subject = subjectOf(query)
    const { scope, shares } = yield* read(call, subject)
    const billing = makeBilling(backend)
    const { status } = query
    if (status && !Object.hasOwn(isOfStatus, status)) throw illegal(`"${status}" is no state of a visit`)
    const isWanted = status ? isOfStatus[status]! : () => true
    const found = shares.filter(
      (share) => isWanted(share) && (subject === 'client' || share.nurseId !== null),
    )
    const withValues = query.includeServiceValues === 'true'
    /** Changes the rows themselves: copying a hundred thousand takes seconds. */
    const shown = (share: Share): ShareRecord =>
      Object.assign(share as Omit<Share, 'billedByHand'>, {
        billed: billing.minutesOf(share),
        billedByHand: share.billedByHand !== null,
      })
    const withoutStrangers = (row: ShareRecord): ShareRecord => {
      for (const [field, kind] of peopleInRow)
        Object.assign(row, { [field]: nameable(scope, row[field] as number | null, kind) })
      return row
    }
    function* rows(): InParts['visits'] {
      for (let place = 0; place < found.length; place += rowsOfPart) {
        const part = found.slice(place, place + rowsOfPart)
        const recorded = withValues ? documentationOf(part, scope) : null
        yield part.map((share) =>
          withoutStrangers(
            Object.assign(
              shown(share),
              recorded && (recorded.get(share.visitId) ?? { notes: null, serviceValues: [] }),
            ),
          ),
        )
      }
    }
    yield
    return {
      leftOut: countLeftOut(shares),
      travel: subject === 'carer' ? travelBetween(...rangeOf(params), scope) : [],
      visits: rows(),
    }
  })

  /** The office's people may be named to everybody. */
  const nameable = (scope: Scope, id: number | null, kind: Subject = 'carer') =>
    id == null || scope.mayName(kind, id) || (kind === 'carer' && !people.isCarer(id)) ? id : somebodyElse

  /** Names carers who gave medicines by the same rules as those who have the visits. */
  function valuesFor(scope: Scope, text: string): ServiceValueRecord[] {
    const values = JSON.parse(text) as ServiceValueRecord[]
    if (scope.mayName('carer', somebodyElse)) return values
    return values.map((record) => {
      const marks = marksIn(record.value)
      if (!marks?.length) return record
      const named = marks.map((mark) => ({ ...mark, nurseId: nameable(scope, mark.nurseId ?? null) }))
      return { ...record, value: JSON.stringify(named) }
    })
  }

  function documentationOf(shares: Share[], scope: Scope) {
    const read = store.all(
      `select id, json->>'$.notes' as notes, json->'$.serviceValues' as serviceValues from visits
       where id in (select value from json_each(?))`,
      [JSON.stringify(shares.map(({ visitId }) => visitId))],
    )
    return new Map(
      read.map(({ id, notes, serviceValues }) => [
        Number(id) as number | null,
        {
          notes: notes as string | null,
          serviceValues: valuesFor(scope, serviceValues as string),
        },
      ]),
    )
  }

  function travelBetween(start: number, end: number, scope: Scope) {
    const travel = new Map<number, TravelSum>()
    for (const { nurseId, status, travelReport } of workTime.shifts.where(
      'startsAt >= ? and startsAt < ?',
      start,
      end,
    )) {
      if (status !== 'OK' || !scope.includes(nurseId!)) continue
      const { distance, travelTime } = travel.get(nurseId!) ?? { distance: 0, travelTime: 0 }
      travel.set(nurseId!, {
        nurseId: nurseId!,
        distance: distance + travelReport.distance,
        travelTime: travelTime + travelReport.travelTime,
      })
    }
    return [...travel.values()]
  }

  const sums = {
    'visits/summary': sumByPerson,
    product: sumByProduct,
  }
  for (const [path, sum] of Object.entries(sums)) {
    for (const subject of ['client', 'carer'] as const) {
      const address = `api/v2/reports/${path}${subject === 'carer' ? '/forCarer' : ''}/:start/:end`
      route('GET', address, office, function* (call): Generator<void, SumReport<PersonSum | ProductLine>> {
        const { shares } = yield* read(call, subject)
        yield
        const rows = sum(shares, subject, makeBilling(backend)).map(({ person, ...row }) => ({
          ...(subject === 'client' ? { clientId: person } : { nurseId: person }),
          ...row,
        }))
        yield
        return { rows, leftOut: countLeftOut(shares) }
      })
    }
  }

  // People

  for (const [path, subject, key] of [
    ['clients', 'client', 'client'],
    ['nurses', 'carer', 'nurseId'],
  ] as const) {
    route('GET', `api/v2/reports/absences/${path}/:start/:end`, office, (call): AbsenceRow[] => {
      const scope = scopeOf(backend, call, subject)
      return absences.between(...rangeOf(call.params)).filter((absence) => {
        const person = absence[key]
        return person != null && scope.includes(person)
      })
    })
  }

  route('GET', 'api/v2/reports/compliances', office, (call): HeldCertifications[] => {
    const scope = scopeOf(backend, call, 'carer')
    return people
      .carers()
      .filter(({ id, enabled }) => enabled && scope.includes(id!))
      .map(({ id, certifications }) => ({ nurseId: id!, certifications }))
  })

  /** Certifications that planned visits require and their carers don't hold on that day. */
  route('GET', 'api/v2/reports/compliances/missing/:start/:end', office, (call): MissingCertification[] => {
    const scope = scopeOf(backend, call, 'carer')
    const { zone } = organisation
    const requiring = visits.where(
      `startsAt >= ? and startsAt < ? and carer is not null and ${isRequiring}`,
      ...rangeOf(call.params),
    )
    return requiring.flatMap((visit) => {
      if (visit.status === 'CANCELLED') return []
      const day = startOfDay(dayOf(visit.plannedStartTime!, zone), zone)
      return carersOf(visit)
        .filter((id) => scope.includes(id))
        .flatMap((nurseId) => {
          const held = people.carer(nurseId)?.certifications ?? []
          return findMissing(visit.requiredCompliances, held, day).map((certificationId) => ({
            nurseId,
            visitId: visit.id,
            plannedStartTime: visit.plannedStartTime!,
            certificationId,
          }))
        })
    })
  })

  route('GET', 'api/v2/workShifts/range/:start/:end', office, (call): ListedShiftRecord[] => {
    const scope = scopeOf(backend, call, 'carer')
    return shiftsBetween(backend, ...rangeOf(call.params))
      .filter(({ nurseId }) => scope.includes(nurseId!))
      .map(({ senderId, ...shift }) => shift)
  })

  /** Everything that was written about a client in a range, newest first. */
  route('GET', 'api/v1/diaryNoteReport/client/:clientId/:start/:end', office, (call): WrittenNote[] => {
    const scope = scopeOf(backend, call)
    const client = clients.known(idFrom(call.params.clientId))
    checkClient(scope, client.id)
    const [start, end] = rangeOf(call.params)
    const ofVisits = visits
      .where('client = ? and startsAt >= ? and startsAt < ?', client.id, start, end)
      .filter(({ notes }) => notes?.trim())
      .flatMap((visit) =>
        notesOf(visit).map(({ by, text }): WrittenNote => ({
          type: 'VISIT',
          id: visit.id,
          timestamp: visit.actualStartTime ?? visit.plannedStartTime ?? visit.recurrenceInfo.slotStartTime,
          userId: by,
          text,
        })),
      )
    const messages = diary.of(client.id, start, end).map((message): WrittenNote => ({
      type: 'MESSAGE',
      id: message.id,
      timestamp: message.timestamp,
      userId: message.user_id,
      text: message.value,
    }))
    const pinned = clients.notes
      .where('clientId = ?', client.id)
      .map((note): WrittenNote => ({
        type: 'NOTE',
        id: note.id,
        timestamp: Number(note.createdAt),
        userId: note.createdBy,
        text: note.note,
      }))
      .filter(({ timestamp }) => timestamp >= start && timestamp < end)
    return [...ofVisits, ...messages, ...pinned]
      .map((entry) => ({ ...entry, userId: nameable(scope, entry.userId) }))
      .toSorted((one, other) => other.timestamp - one.timestamp)
  })
}
