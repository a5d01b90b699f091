import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import {
  atClock,
  getDateFromModelDateString,
  getModelDateString,
  getShortTimeString,
} from '../../../common/dates'
import { trackFailedAction, trackFault } from '../../../common/errorReports'
import { errorLines, hasReason, saveErrorLines } from '../../../common/errors'
import { vent } from '../../../common/events'
import type { RequestError } from '../../../common/http'
import { t } from '../../../common/texts'
import { absenceInWords } from '../../../model/interruption/absenceInWords'
import type { Interruption } from '../../../model/interruption/Interruption'
import { InterruptionCollection } from '../../../model/interruption/InterruptionCollection'
import { EVisitOnlyThis } from '../../../model/visit/constants'
import type { Visit } from '../../../model/visit/Visit'
import { VisitCollection } from '../../../model/visit/VisitCollection'
import { parseVisitsForRelease } from '../../../model/visit/visitAnswers'
import { Form } from '../../../ui/form'
import { readVisit, takeCarerOff } from '../saving'
import { findAbsences, warnOfFirstMorning, warnOfRestOfNight } from './carerAway'
import { replaceCarer } from './carers'

declare module '../../../common/events' {
  interface Events {
    /** These visits are new or have other carers now. Screens that show them load them again. */
    'visits:needsUpdating': [visits: Visit[]]
  }
}

export type TimeField = 'startTime' | 'endTime'

/** Visits of the client or carer during the absence. The absence can't be saved until they are out of the way. */
interface Clash {
  /** Some of the visits have begun: then only another time for the absence helps. */
  isStarted: boolean
  visits: Visit[]
}

/** Later than the last time on offer, since there are night visits that begin at half past eleven. */
const lastClockTime = '23:59'

interface EditingOptions {
  onSaved: (saved: Interruption) => void
  onDeleted: (deleted: Interruption) => void
}

/** The editing of one absence, and of the visits that clash with it. */
export class InterruptionEditing {
  readonly form: Form<Interruption>
  clash: Clash | null = null
  private readonly leftOut = observable.set<Visit>([], { deep: false })
  /** Once visits have clashed with the absence, it can no longer be deleted here. */
  hasClashed = false
  activity: 'save' | 'delete' | 'release' | 'assign' | null = null
  failure: readonly string[] = []
  /** The times shown beside a day that is empty. */
  private clockTimes = { startTime: '00:00', endTime: '00:00' }
  /** Whether the user has chosen the time at which it begins. */
  private hasChosenStart = false

  constructor(
    readonly absence: Interruption,
    private readonly options: EditingOptions,
  ) {
    this.form = new Form(absence, { read: () => this.#read() })
    makeObservable<this, 'clockTimes'>(this, {
      clash: observableRef,
      hasClashed: observableRef,
      activity: observableRef,
      failure: observableRef,
      clockTimes: observableRef,
    })
  }

  /** The absent carer; a client's absence has none. */
  get carerId() {
    return this.absence.options.nurseId ?? null
  }

  async #read() {
    const stored = await new InterruptionCollection([], this.absence.options).fetch()
    return stored.get(this.absence.id)?.toJSON()
  }

  getDay(field: TimeField) {
    return getModelDateString(this.form.get(field))
  }

  getClockTime(field: TimeField) {
    return getShortTimeString(this.form.get(field), this.clockTimes[field])
  }

  /** Whether it ends before it begins, or at the same moment. */
  get isReversed() {
    const [start, end] = [this.form.get('startTime'), this.form.get('endTime')]
    return start !== null && end !== null && end <= start
  }

  setDay(field: TimeField, day: string | null) {
    const time = this.getClockTime(field)
    // Without a time, a carer's last day is a whole one, so that no client waits for a carer who is ill. A client may be back on
    // that day.
    const isWhole = field === 'endTime' && this.carerId !== null && !this.getDay(field) && time === '00:00'
    this.#setTime(field, day, isWhole ? lastClockTime : time)
  }

  /** A time without a day is on the day on which the absence starts. */
  setClockTime(field: TimeField, time: string) {
    if (field === 'startTime') this.hasChosenStart = true
    this.#setTime(field, this.getDay(field) ?? this.getDay('startTime'), time)
  }

  #setTime(field: TimeField, day: string | null, time: string) {
    runInAction(() => {
      this.clockTimes = { ...this.clockTimes, [field]: time }
      this.form.set(field, getMoment(day, time))
      this.clash = null
      this.failure = []
    })
  }

  /** Returns whether the absence was saved. Visits that prevent it are then in `clash`. */
  save = () => this.#run('save', () => this.#save())

  async #save() {
    const hasOtherDay = !this.hasChosenStart && (this.absence.isNew() || this.form.isChanged('startTime'))
    try {
      if (!(await this.form.save())) return false
    } catch (error) {
      const visits = getClashingVisits(error)
      if (!visits) throw error
      const started = visits.filter((visit) => !visit.isTask() && !visit.isNotStarted())
      runInAction(() => {
        this.hasClashed = true
        this.clash = started.length ? { isStarted: true, visits: started } : { isStarted: false, visits }
      })
      return false
    }
    this.options.onSaved(this.absence)
    const [start, end] = [this.absence.getStartTime(), this.absence.getEndTime()]
    if (this.carerId !== null && end) void warnOfRestOfNight(this.carerId, end).catch(trackFault)
    if (hasOtherDay && start) void warnOfFirstMorning(this.absence.options, start).catch(trackFault)
    return true
  }

  delete = () =>
    this.#run('delete', async () => {
      await this.absence.destroy({ wait: true })
      this.form.markClean()
      this.options.onDeleted(this.absence)
      return true
    })

  /** The clashing visits that the next release or reassignment applies to. */
  get chosen() {
    return this.clash?.visits.filter((visit) => !this.leftOut.has(visit)) ?? []
  }

  choose(visit: Visit, isChosen: boolean) {
    if (isChosen) this.leftOut.delete(visit)
    else this.leftOut.add(visit)
  }

  /** Takes the absent carer off the chosen visits, or all carers when the client is absent. */
  release = () =>
    this.#run('release', async () => {
      const done: Visit[] = []
      const failures: unknown[] = []
      const takeOff = async (visit: Visit) => {
        try {
          if (!visit.isTask()) await takeCarerOff(visit, this.carerId)
          done.push(visit)
        } catch (error) {
          failures.push(error)
        }
      }
      await Promise.all(this.chosen.map(takeOff))
      failures.forEach(trackFault)
      runInAction(() => (this.failure = [...new Set(failures.flatMap((error) => errorLines(error)))]))
      return this.#goOnWithout(done)
    })

  /** Gives the chosen visits to another carer, all or none. */
  assign = (otherId: number) =>
    this.#run('assign', async () => {
      const { chosen } = this
      const absent = this.carerId!
      const stored = await Promise.all(chosen.map(readVisit))
      const visits = stored.filter((visit) => visit.allocatedToUser(absent))
      // The other carer may be absent as well.
      const absences = await findAbsences(otherId, visits)
      if (absences) {
        runInAction(() => (this.failure = [absences]))
        return false
      }
      for (const visit of visits) visit.set(replaceCarer(visit.toJSON(), absent, otherId))
      const scope = { useVersion2: true, checkAllFirst: true, updateRecurrence: EVisitOnlyThis } as const
      if (visits.length) await new VisitCollection(visits, scope).save()
      return this.#goOnWithout(chosen)
    })

  /** Saves the absence once no visit clashes with it any more. */
  async #goOnWithout(done: Visit[]) {
    if (done.length) vent.fire('visits:needsUpdating', done)
    const visits = this.clash?.visits.filter((visit) => !done.includes(visit)) ?? []
    runInAction(() => {
      this.clash = visits.length ? { isStarted: false, visits } : null
      this.leftOut.clear()
    })
    return visits.length ? false : this.#save()
  }

  async #run(activity: NonNullable<InterruptionEditing['activity']>, act: () => Promise<boolean>) {
    // No visit loses its carer for an absence that can't be saved.
    if (this.activity || (this.clash && this.form.isHeldUp)) return false
    runInAction(() => {
      this.activity = activity
      this.failure = []
    })
    try {
      return await act()
    } catch (error) {
      trackFailedAction(error)
      runInAction(() => (this.failure = this.#linesOf(error)))
      return false
    } finally {
      runInAction(() => (this.activity = null))
    }
  }

  #linesOf(error: unknown) {
    if (this.activity === 'delete') return saveErrorLines(error)
    const own: string[] = []
    const others = errorLines(error, {
      ...(this.activity === 'assign' && { 2006: () => own.push(t('errors.2006_2')) }),
      2011: () => {
        const [absence] = (error as RequestError).responseJSON!.data as string[]
        own.push(t('interruptions.there already', { absence: absenceInWords(JSON.parse(absence!)) }))
      },
    })
    return [...own, ...others]
  }
}

/** The moment at which the clock shows a time on a day. */
function getMoment(day: string | null, time: string) {
  const moment = getDateFromModelDateString(day)
  return moment && atClock(moment, time)
}

/** The visits that clash with an absence, the earliest first; null when saving failed for another reason. */
const getClashingVisits = (error: unknown) =>
  hasReason(error, 2002) ? [...parseVisitsForRelease(error)] : null
