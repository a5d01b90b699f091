import type {
  TravelReportRecord,
  WorkShiftPingRecord,
  WorkShiftRecord,
} from '../../src/model/work/WorkRecord'
import type { Backend, Person } from '../backend'
import { asNumber, asOneOf, readFields, readSome, type Readers } from '../fields'
import { illegal, unknown } from '../refusal'
import { carer, staff } from '../roles'
import { cutText, idFrom, instantFrom, momentFrom, rangeOf, recordFrom } from '../wire'
import { shiftOf, type Shift } from '../workTime'

const asAmount = (value: unknown) => asNumber(value) ?? 0

/** No carer reports these. */
type Apart = 'id' | 'nurseId' | 'plannedStartTime' | 'plannedEndTime' | 'recurrenceInfo' | 'revisionTimestamp'

const reported = {
  actualStartTime: instantFrom,
  actualEndTime: instantFrom,
  status: asOneOf<WorkShiftRecord['status']>('NOT_STARTED', 'OK'),
  notes: (value: unknown) => cutText(value) || null,
  travelReport: (value: unknown, stored: TravelReportRecord) =>
    readFields(value ?? {}, stored, {
      distance: asAmount,
      additionalPassengers: asAmount,
      travelTime: asAmount,
    }),
} satisfies Readers<Omit<WorkShiftRecord, Apart>>

const wireOf = ({ senderId, ...shift }: Shift): WorkShiftRecord => shift

/** The working time that carers report through the phone's save queue. Late and repeated saves do no harm. */
export function workShifts({ route, workTime, people, now }: Backend) {
  route('GET', 'workshifts/range/:carerId/:start/:end', staff, ({ params }) =>
    workTime.shiftsOf(people.known(params.carerId), ...rangeOf(params)).map(wireOf),
  )
  route('GET', 'workshifts/pingForNurse/:carerId/:start/:end', staff, ({ params }) =>
    workTime
      .shiftsOf(people.known(params.carerId), ...rangeOf(params))
      .map(({ id, recurrenceInfo, revisionTimestamp: timestamp }): WorkShiftPingRecord => ({
        id,
        ...recurrenceInfo,
        timestamp,
      })),
  )

  const known = (shift: Shift | undefined) => {
    if (!shift) throw unknown(2000, 'There is no such work shift')
    return shift
  }
  route('GET', 'workshifts/:id', staff, ({ params }) => wireOf(known(workTime.shifts.get(idFrom(params.id)))))
  route('GET', 'workshifts/:recurrenceId/at/:origSlotStart', staff, ({ params, person }) => {
    const [slotId, slotStart] = [idFrom(params.recurrenceId), momentFrom(params.origSlotStart)]
    // The working time may have been given to another carer after its report.
    const slot = workTime.slotNamed(slotId, slotStart)
    const stored = workTime.reportedShift(slot?.nurseId ?? person.id, slotId, slotStart)
    return wireOf(known(stored ?? (slot && shiftOf(slot))))
  })

  /** The phone learns a new id only at its next poll: until then it sends the same shift without one. */
  function save(sent: Partial<WorkShiftRecord>, person: Person) {
    const recurrenceId = idFrom(sent.recurrenceInfo?.recurrenceId)
    const origSlotStart = instantFrom(sent.recurrenceInfo?.origSlotStart)
    // A colleague may have signed in on the phone since the carer wrote it.
    const named = idFrom(sent.nurseId)
    const nurseId = people.isCarer(named) ? named! : person.id
    const plannedStartTime = instantFrom(sent.plannedStartTime) ?? origSlotStart
    const plannedEndTime = instantFrom(sent.plannedEndTime) ?? plannedStartTime
    const stored =
      workTime.shifts.get(idFrom(sent.id)) ??
      workTime.reportedShift(nurseId, recurrenceId, origSlotStart) ??
      workTime.reportOf({ nurseId, recurrenceId, plannedStartTime, plannedEndTime })
    if (stored) {
      const shift = readSome(sent, stored, reported)
      if (JSON.stringify(shift) === JSON.stringify(stored)) return stored
      return workTime.shifts.update({
        ...shift,
        senderId: person.id,
        revisionTimestamp: Math.max(now(), stored.revisionTimestamp + 1),
      })
    }
    if (recurrenceId === null || origSlotStart === null)
      throw illegal('The work shift belongs to no working time')
    const planned = {
      id: null,
      rootId: null,
      revisionTimestamp: null,
      nurseId,
      slotStartTime: plannedStartTime ?? origSlotStart,
      slotEndTime: plannedEndTime ?? origSlotStart,
    }
    const empty = { ...shiftOf(planned), recurrenceInfo: { recurrenceId, origSlotStart } }
    return workTime.shifts.insert({
      ...readSome(sent, empty, reported),
      senderId: person.id,
      revisionTimestamp: now(),
    })
  }

  route('POST', 'workshifts', carer, ({ body, person }) =>
    wireOf(save({ ...recordFrom<WorkShiftRecord>(body), id: null }, person)),
  )
  route('PUT', 'workshifts/:id', carer, ({ params, body, person }) =>
    wireOf(save({ ...recordFrom<WorkShiftRecord>(body), id: idFrom(params.id) }, person)),
  )
}
