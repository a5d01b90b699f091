import { compareStructural, runInAction } from 'mobx'
import { now } from '../../../common/clock'
import { TIME_MINUTE } from '../../../common/constants'
import { getDateShortTimeString, getDateStart, getShortTimeStringFromTimestamp } from '../../../common/dates'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { mayLeave } from '../../../common/navigation/leaving'
import { areTwoNights } from '../../../common/sameNight'
import { t } from '../../../common/texts'
import { ValidationError } from '../../../common/validationTexts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import type { SyncOptions } from '../../../model/Model'
import { readPath, writePath } from '../../../model/paths'
import { longestDescription } from '../../../model/visit/constants'
import { Visit } from '../../../model/visit/Visit'
import type { CancellationReason, VisitRecord } from '../../../model/visit/VisitRecord'
import { ask } from '../../../ui/dialog'
import { Form } from '../../../ui/form'
import { askForDay } from '../../../ui/time/askForDay'
import { warnOfAbsence } from '../absences/carerAway'
import { deleteVisit, readAfresh, saveVisit, sendVisit, storedMeanwhile } from '../saving'
import { flexibleMinutes, plannedAtStart, timesOf, type VisitTimes, withDay } from './visitTimes'

/** The user has closed the question about the series: nothing was sent, and the editor stays open. */
class QuestionClosed extends Error {}

const windowPaths = [
  'recurrenceInfo.slotStartTime',
  'recurrenceInfo.slotEndTime',
  'recurrenceInfo.duration',
] as const
const timePaths = [...windowPaths, 'plannedStartTime', 'plannedEndTime'] as const
/** The field at which a colleague's different time is shown. It stands for all times of the visit. */
export const timeConflict = 'recurrenceInfo.slotStartTime'

/** The field at which a wrong end is marked. */
export const endPath = 'recurrenceInfo.duration'

export const seriesEndPath = 'recurrenceInfo.recurrence.seriesEndTime'

/** Changes to these can apply to the whole series. A new carer alone only applies to this one visit. */
const seriesPaths =
  /^(description|requiredUsers|serviceFormId|visitTypeId|recurrenceInfo\.(preferredCarerId|recurrence.*))$/

/** Changes that follow from others, with the field that they count for: an end moves with its start. */
const countedAs: Record<string, string | undefined> = {
  ...Object.fromEntries(timePaths.map((path) => [path, timeConflict])),
  'recurrenceInfo.recurrence.duration': timeConflict,
  'recurrenceInfo.recurrence.clientId': 'client_id',
  visitTimeTypeIds: 'visitTypeId',
  additionalUsers: 'nurse_id',
}

class VisitForm extends Form<Visit> {
  override get changes() {
    const all = super.changes
    // A new carer also sets the planned time.
    const isOfCarer = (path: string) => path.startsWith('planned') && all.includes('nurse_id')
    return [...new Set(all.map((path) => (isOfCarer(path) ? 'nurse_id' : (countedAs[path] ?? path))))]
  }

  /**
   * The times of a visit belong together: a mix of this user's times and a colleague's would be a plan that nobody wants. So
   * they are one conflict, with the colleague's whole visit.
   */
  protected override merge(base: VisitRecord, mine: VisitRecord, theirs: VisitRecord) {
    const { merged, conflicts } = super.merge(base, mine, theirs)
    const others = conflicts.filter(({ path }) => countedAs[path] !== timeConflict)
    const differ = (one: VisitRecord, other: VisitRecord) => !compareStructural(timesOf(one), timesOf(other))
    const isMix = differ(mine, base) && differ(theirs, base) && differ(mine, theirs)
    if (!isMix && others.length === conflicts.length) return { merged, conflicts }
    return { merged: withTimesOf(mine, merged), conflicts: [...others, { path: timeConflict, theirs }] }
  }

  override takeTheirs(path: string) {
    if (path !== timeConflict) return super.takeTheirs(path)
    runInAction(() => {
      this.draft.set(withTimesOf(this.conflicts.get(path) as VisitRecord, this.draft.toJSON()))
      this.keepMine(path)
    })
  }
}

const withTimesOf = (visit: VisitRecord, record: VisitRecord) =>
  timePaths.reduce<unknown>(
    (changed, path) => writePath(changed, path.split('.'), readPath(visit, path)),
    record,
  ) as VisitRecord

/** The editing of one visit: what its fields write, and how it is saved, cancelled, released and deleted. */
export class VisitEditing {
  readonly form: VisitForm
  readonly isNewVisit: boolean
  /** Whether client and day are chosen here too: the visit came without a client. */
  readonly choosesClient: boolean
  /** Whether the visit already had a carer: the carer's time is then a separate field. */
  readonly hasOwnCarer: boolean

  /** The times before the user began to type clock times. Choosing a day clears them. */
  private typedFrom: VisitTimes | null = null
  private hasChosenDay = false
  readonly #isHere = hashHistory.watch()

  constructor(readonly visit: Visit) {
    const copy = visit.clone()
    this.isNewVisit = visit.isNew() && visit.getRecurrenceInfo()?.recurrenceId == null
    this.choosesClient = this.isNewVisit && !visit.hasClient()
    this.hasOwnCarer = !visit.isNew() && visit.hasClient() && visit.isAllocated()
    if (this.isNewVisit) presetFromClient(copy, clientOf(copy))
    this.form = new VisitForm(copy, {
      isKnown: !this.isNewVisit,
      read: () => this.#read(),
      send: (...sent) => this.#send(...sent),
      longest: { description: longestDescription },
      checks: (draft) => ({ ...hasLength(draft), ...this.#endsAfterVisit(draft) }),
    })
  }

  /** The visit as the back end had it when this editor last heard of it. */
  get #seen() {
    return this.form.record.toJSON()
  }

  get client() {
    return vl.clientCollection?.get(this.form.get('client_id'))
  }

  get times(): VisitTimes {
    return timesOf({
      plannedStartTime: this.form.get('plannedStartTime'),
      plannedEndTime: this.form.get('plannedEndTime'),
      recurrenceInfo: this.form.get('recurrenceInfo'),
    })
  }

  /** Whether the flexible start was changed. A window that grows with its visit doesn't count. */
  get hasOtherFlexibility() {
    const before = timesOf(this.form.record.attributes)
    return !this.isNewVisit && flexibleMinutes(this.times) !== flexibleMinutes(before)
  }

  setTimes(next: VisitTimes) {
    runInAction(() => {
      const { form, times } = this
      // A carer who has only just been chosen comes at the start of the visit.
      const { plannedStartTime, plannedEndTime } =
        next.plannedStartTime !== null && !this.hasOwnCarer ? plannedAtStart(next) : next
      const set = (path: (typeof timePaths)[number], value: number | null) => {
        // Only set what differs: an unreadable entry stays in its field until that field changes.
        if (form.get(path) !== value) form.set(path, value)
      }
      set('recurrenceInfo.slotStartTime', next.slotStartTime)
      set('recurrenceInfo.slotEndTime', next.slotEndTime)
      set('plannedStartTime', plannedStartTime)
      set('plannedEndTime', plannedEndTime)
      if (next.duration !== times.duration) form.draft.setDuration(next.duration)
    })
  }

  /** Takes a start or end that was typed as a clock time. */
  typeTimes(next: VisitTimes) {
    this.typedFrom ??= this.times
    this.setTimes(next)
  }

  chooseDay(day: number) {
    this.typedFrom = null
    this.hasChosenDay = true
    this.setTimes(withDay(this.times, day))
  }

  chooseClient(id: number | null) {
    runInAction(() => {
      this.form.set('client_id', id)
      this.form.set('recurrenceInfo.recurrence.clientId', id)
      this.form.set('serviceFormId', null)
      this.form.set('visitTypeId', null)
      presetFromClient(this.form.draft, this.client)
    })
  }

  chooseCarer(id: number | null) {
    runInAction(() => {
      const { draft } = this.form
      const { times } = this
      const main = draft.getCarerId()
      if (main !== null) draft.removeCarer(main)
      if (id === null) return
      draft.addCarer(id)
      const { plannedStartTime, plannedEndTime } = plannedAtStart(times)
      draft.set({ plannedStartTime, plannedEndTime })
    })
  }

  /** Each product is billed by its own kinds of hours, so those of the previous one are cleared. */
  chooseProduct(id: number | null) {
    this.form.set('visitTypeId', id)
    this.form.set('visitTimeTypeIds', [])
  }

  /** Returns false when something must be corrected first, or when the user has closed the question about the series. */
  save = async (tries = 3): Promise<boolean> => {
    if (!(await this.#isSureOfDay())) return false
    try {
      return await this.form.save()
    } catch (error) {
      if (error instanceof QuestionClosed) return false
      // A colleague has saved at the same moment: read the visit again.
      if (!storedMeanwhile(error) || tries === 1) throw error
      return this.save(tries - 1)
    }
  }

  /** It is easy to miss that a typed time is almost a day away from the one before, so the user is asked which day is meant. */
  async #isSureOfDay() {
    const { typedFrom, times } = this
    if (!typedFrom) return true
    // A new visit starts out with the current time, which nobody has chosen. So its day is meant if the user has chosen
    // it, or if the visit is still to come.
    const isMeant = this.choosesClient && (this.hasChosenDay || times.slotStartTime > now())
    const start = isMeant
      ? times.slotStartTime
      : await askForDay(typedFrom.slotStartTime, times.slotStartTime)
    if (start === null) return false
    if (start !== times.slotStartTime) this.setTimes(withDay(times, start))
    if (isMuchLonger(typedFrom, this.times) && !(await askForLength(this.times))) return false
    this.typedFrom = null
    return true
  }

  async #read() {
    const stored = await readAfresh(this.form.draft)
    if (!stored) throw new ValidationError({}, t('form.schedule.no longer planned'))
    return stored
  }

  /** A series can't end before the visit from which it is changed: "all following" doesn't include earlier visits. */
  #endsAfterVisit(visit: Visit): Record<string, string> {
    const end = visit.getRecurrence()?.seriesEndTime ?? Infinity
    const isTooEarly =
      this.form.isChanged(seriesEndPath) && end < getDateStart(visit.getSlotStartTime()!).getTime()
    return isTooEarly ? { [seriesEndPath]: t('visits.end should be later than start') } : {}
  }

  keepMyTimes = () => this.form.keepMine(timeConflict)

  takeTheirTimes = () => {
    this.typedFrom = null
    this.form.takeTheirs(timeConflict)
  }

  /** The colleague's times, until the user has decided whose times count. */
  get theirTimes() {
    const theirs = this.form.conflicts.get(timeConflict) as VisitRecord | undefined
    return theirs ? timesOf(theirs) : null
  }

  async #send(copy: Visit, { since, once, over }: SyncOptions) {
    copy.expandSlotToDuration()
    const series = copy.getRecurrence()
    if (series.id === null) {
      const start = copy.getPlannedStartTime() ?? copy.getSlotStartTime()
      if (start != null) copy.set('recurrenceInfo.recurrence.seriesStartTime', getDateStart(start).getTime())
    }
    const onlyThis = !this.isNewVisit && this.#isForThisOnly()
    // A new visit is known if only the answer to its first save was lost. Its whole series is new then.
    const allFollowing = this.isNewVisit && !copy.isNew()
    const options = { since, once, over, onlyThis, allFollowing, isHere: this.#isHere }
    const stored = await sendVisit(copy, options)
    if (!stored) throw new QuestionClosed()
    copy.set(stored.toJSON(), { fromBackend: true })
    if (this.form.isChanged('nurse_id')) void warnOfAbsence(stored)
  }

  /** A new carer for one visit of a series is meant for that visit only, and so is another time for the carer alone. */
  #isForThisOnly() {
    const { form } = this
    const { changes } = form
    if (changes.includes('nurse_id')) return !changes.some((path) => seriesPaths.test(path))
    return (
      changes.length === 1 &&
      form.isChanged('plannedStartTime') &&
      !windowPaths.some((path) => form.isChanged(path))
    )
  }

  /**
   * Cancels this one visit, together with everything that was typed for it. If that is refused, the editor's own copy stays as it
   * is.
   */
  async cancelVisit(reason: CancellationReason, notes: string) {
    if (!(await this.#isSureOfDay())) return null
    // A changed repetition isn't saved with the cancellation.
    if (
      this.form.changes.some((path) => path.startsWith('recurrenceInfo.recurrence.')) &&
      !(await mayLeave())
    )
      return null
    const copy = this.form.draft.clone()
    copy.setAsCancelled(reason, notes)
    return saveVisit(copy, { base: this.#seen, onlyThis: true })
  }

  async uncancel() {
    const copy = this.form.draft.clone()
    copy.setAsNotStarted()
    return saveVisit(copy, { base: this.#seen, onlyThis: true })
  }

  /** Whether the changes in the editor may be dropped. */
  async mayDropChanges() {
    return !this.form.hasChanges || mayLeave()
  }

  /** Takes the carers off the visit. Returns null when the user would rather keep their changes. */
  async release() {
    if (!(await this.mayDropChanges())) return null
    const copy = new Visit(this.#seen)
    const answer = await copy.releaseNurse({ wait: true })
    return new Visit(answer)
  }

  delete = () => deleteVisit(this.visit)
}

const isMuchLonger = (before: VisitTimes, { duration }: VisitTimes) =>
  duration > before.duration && areTwoNights(before.duration * TIME_MINUTE, duration * TIME_MINUTE)

function askForLength({ slotStartTime, duration }: VisitTimes) {
  const length = duration * TIME_MINUTE
  const end = slotStartTime + length
  return ask({
    title: `${t('visits.end time')}: ${getDateShortTimeString(end)}`,
    text: `${t('form.schedule.duration')}: ${getShortTimeStringFromTimestamp(length, true)}`,
    action: t('visits.save anyway'),
  })
}

const hasLength = (visit: Visit): Record<string, string> =>
  timesOf(visit.attributes).duration > 0 ? {} : { [endPath]: t('visits.end should be later than start') }

const clientOf = (visit: Visit) => vl.clientCollection?.get(visit.getClientId())

/** A new visit begins with the client's usual product and invoice contact. */
function presetFromClient(visit: Visit, client: Client | undefined) {
  const information = client?.get('clientServiceInformation')
  if (!information) return
  const product = vl.settings().getVisitTypeWithId(information.defaultVisitTypeId ?? 0)
  const contact = vl.settings().getInvoiceContactWithId(information.serviceForm?.id ?? 0)
  if (!visit.getVisitTypeId() && product) visit.set('visitTypeId', product.id)
  if (!visit.getInvoiceContactId() && contact) visit.set('serviceFormId', contact.id)
}
