import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import { isQuotaError } from '../../common/errorReports'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyMobileShowTravelReports } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { EWorkShiftStatusOk, type WorkShift } from '../../offline/WorkShift'
import type { CarerDay } from './CarerDay'

/** What a carer reports about a work shift, by its path in the record. */
interface Entries {
  actualStartTime: number | null
  actualEndTime: number | null
  notes: string | null
  'travelReport.distance': number
  'travelReport.travelTime': number
  'travelReport.additionalPassengers': number
}

const travelEntries = [
  'travelReport.distance',
  'travelReport.travelTime',
  'travelReport.additionalPassengers',
] as const

/**
 * The report of one work shift while the carer types it. If the office already has a report, the shift goes on showing that one.
 * If none was ever sent, the shift keeps what is typed, so that the carer can continue later.
 */
export class WorkShiftReport {
  state: 'typing' | 'saving' = 'typing'
  /** Why it could not be saved, a line for each reason. */
  failure: string[] = []
  private typed: Partial<Entries> = {}

  constructor(
    private readonly day: Pick<CarerDay, 'presentWorkShift' | 'saveWorkShift'>,
    private readonly opened: WorkShift,
  ) {
    makeAutoObservable<this, 'typed' | 'day' | 'opened'>(this, {
      typed: observableRef,
      day: false,
      opened: false,
    })
  }

  get shift() {
    return this.day.presentWorkShift(this.opened)
  }

  get<Name extends keyof Entries>(name: Name): Entries[Name] {
    return (name in this.typed ? this.typed[name] : this.shift.get(name)) as Entries[Name]
  }

  change(entries: Partial<Entries>) {
    this.typed = { ...this.typed, ...entries }
    this.failure = []
    if (this.shift.isNotStarted()) this.shift.set(entries)
  }

  /** Returns whether the report is stored on this device. The back end gets it from there. */
  async save(): Promise<boolean> {
    if (this.state === 'saving') return false
    const { shift } = this
    const start = this.get('actualStartTime') || shift.get('plannedStartTime')
    const end = this.get('actualEndTime') || shift.get('plannedEndTime')
    if (!start || !end || end <= start) {
      this.failure = [t('visits.end should be later than start')]
      return false
    }
    const travel = isPropertyEnabled(EPropertyMobileShowTravelReports)
      ? Object.fromEntries(travelEntries.map((name) => [name, this.get(name) || 0]))
      : {}
    const reported = {
      ...this.typed,
      ...travel,
      actualStartTime: start,
      actualEndTime: end,
      status: EWorkShiftStatusOk,
    } as const
    const names = Object.keys(reported) as (keyof typeof reported)[]
    const before = Object.fromEntries(names.map((name) => [name, shift.get(name)]))
    this.state = 'saving'
    this.failure = []
    shift.set(reported)
    try {
      await this.day.saveWorkShift(shift)
      return true
    } catch (error) {
      // The row must not say "reported" for a report that will never be sent.
      shift.set(before)
      const advice = t(isQuotaError(error) ? 'quota.error' : 'general.unexpected error mobile')
      runInAction(() => (this.failure = [t('general.save failed'), advice]))
      return false
    } finally {
      runInAction(() => (this.state = 'typing'))
    }
  }
}
