import { makeAutoObservable, runInAction, when } from 'mobx'
import { delay, now } from '../../common/clock'
import { connection } from '../../common/connection'
import { TIME_HOUR, TIME_MINUTE } from '../../common/constants'
import { compareDays, getDateStart, getDayAfter, getTimeString, getTimestampAge } from '../../common/dates'
import { vent } from '../../common/events'
import { isPropertyEnabled } from '../../common/properties'
import {
  EPropertyMobileShowWorkShiftRowsInVisitList,
  EPropertyMobileShowWorkShiftsInVisitListHeader,
} from '../../common/propertyNames'
import { storage } from '../../common/storage'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { getClient } from '../../offline/ClientFactory'
import type { MobileVisitNurseCollection } from '../../offline/MobileVisitNurseCollection'
import { getServices } from '../../offline/ServiceFactory'
import { VisitFactory } from '../../offline/VisitFactory'
import type { WorkShift } from '../../offline/WorkShift'
import { WorkshiftFactory } from '../../offline/WorkshiftFactory'
import type { WorkShiftNurseCollection } from '../../offline/WorkShiftNurseCollection'
import { keepDoubleTap } from '../../ui/doubleTap'
import { loadDayAhead } from './loadDayAhead'
import { getWorkHours } from './workHours'
import { joinWorkTimes } from './workShiftLines'

declare module '../../common/events' {
  interface Events {
    refresh: []
  }
}

/** Data older than this counts as stale. @public */
export const LongOfflineTime = 10 * TIME_MINUTE

const longestWaitForOthers = 300

const storedDay = 'nurseViewCurrentDay'
/** Long enough for a night over midnight; the next morning begins with today. */
const rememberedFor = 6 * TIME_HOUR
const isRemembered = (time: number) => Math.abs(now() - time) < rememberedFor

/** One day of the signed-in carer: its visits and work shifts, and how current they are. */
export class CarerDay {
  /** 00:00 of the day. */
  startDate: Date
  visits: MobileVisitNurseCollection | null = null
  workShifts: WorkShiftNurseCollection | null = null
  /** The visits that are drawn. When a refresh begins, these are still the previous ones. */
  shown: MobileVisitNurseCollection | null = null
  shownWorkShifts: WorkShiftNurseCollection | null = null
  /** The work shift whose report is shown instead of the day. */
  editedWorkShift: WorkShift | null = null
  /** When the oldest part of the data was last current; null when that isn't known yet. */
  lastUpdateAt: number | null = null
  /** When the age of the data was last checked. Each poll does this, answered or not, so there is no timer for it. */
  checkedAt = now()
  /** Whether the last request to the back end failed. */
  hasFailed = false
  /** Whether the day is not on the phone and could not be fetched. */
  isMissing = false
  #visitFactory: VisitFactory | null = null
  #workShiftFactory: WorkshiftFactory | null = null
  #stopLoadingAhead: (() => void) | null = null
  #chosenAt = now()

  constructor({ resetDay = false } = {}) {
    const stored = resetDay ? undefined : storage.read<number>(storedDay)
    this.startDate = stored && isRemembered(stored.createdAt) ? new Date(stored.value) : getDateStart(now())
    makeAutoObservable(this)
  }

  /** Loads the day and follows it until the returned function is called. */
  open = () => {
    this.#visitFactory = new VisitFactory()
    this.#workShiftFactory = new WorkshiftFactory()
    const listening = [
      vent.on('refresh', () => this.refreshVisits()),
      vent.on('login:onlineRestored', () => this.#createCollections()),
      vent.on('network:offline', () => this.#look({ hasFailed: true })),
      vent.on('global:focus', () => {
        if (!isRemembered(this.#chosenAt)) this.setToday()
      }),
    ]
    this.refreshVisits()
    return () => {
      for (const end of listening) end()
      this.#stopLoadingAhead?.()
      this.#visitFactory?.destroy()
      this.#workShiftFactory?.destroy()
    }
  }

  nextDay = () => this.#show(getDayAfter(this.startDate, 1))
  prevDay = () => this.#show(getDayAfter(this.startDate, -1))
  setToday = () => this.#show(getDateStart(now()))

  editWorkShift = (shift: WorkShift | null) => {
    keepDoubleTap()
    this.editedWorkShift = shift
  }

  /** The current record of a work shift. A refresh or its first report may have replaced the one that is given. */
  presentWorkShift = (shift: WorkShift) =>
    this.workShifts?.find((one) => one.getCacheHash() === shift.getCacheHash()) ?? shift

  /** Resolves when the report is stored on this device. */
  saveWorkShift = (shift: WorkShift) => this.#workShiftFactory!.save(shift)

  refreshVisits = () => {
    this.#chosenAt = now()
    storage.write({ id: storedDay, value: this.startDate.getTime() })
    this.#createCollections()
  }

  get isToday() {
    return compareDays(this.startDate, this.checkedAt)
  }

  /** Whether anything is being loaded from the back end. */
  get isRefreshing() {
    const isComing = ({ state, _pingTimestamp }: (typeof this.collections)[number]) =>
      state === 'loading' || state === 'refreshing' || (state === 'ready' && _pingTimestamp === null)
    return !connection.isOffline && this.collections.some(isComing)
  }

  /** What the bar at the bottom says while the data isn't current. */
  get warning() {
    const { lastUpdateAt, checkedAt } = this
    if (lastUpdateAt !== null && checkedAt > lastUpdateAt + LongOfflineTime)
      return t('general.data old', { ago: getTimestampAge(lastUpdateAt) })
    if (connection.isOffline)
      return [
        t('general.currently offline'),
        lastUpdateAt && t('session.latest update', { time: getTimeString(lastUpdateAt) }),
      ]
        .filter(Boolean)
        .join(' ')
    return this.hasFailed ? t('session.update unsuccessful') : null
  }

  /** "26.3. 22:00-07:00, 22:00-07:00"; null when the organisation doesn't want work shifts there. */
  get workTimes() {
    if (!isPropertyEnabled(EPropertyMobileShowWorkShiftsInVisitListHeader)) return null
    const shifts = this.workShifts?.map(({ attributes }) => attributes) ?? []
    return joinWorkTimes(shifts, this.startDate)
  }

  get workHours() {
    if (this.isMissing) return '-'
    return this.shown ? getWorkHours(this.shown, vl.user.id) : t('general.loading')
  }

  /** The lists that are kept current. */
  private get collections() {
    const hasShifts = isPropertyEnabled(EPropertyMobileShowWorkShiftRowsInVisitList)
    return [this.visits, hasShifts ? this.workShifts : null].filter((list) => list !== null)
  }

  #show(day: Date) {
    this.startDate = day
    this.shown = null
    this.shownWorkShifts = null
    this.lastUpdateAt = null
    this.isMissing = false
    this.refreshVisits()
  }

  #createCollections() {
    const range = [vl.user.id!, this.startDate, getDayAfter(this.startDate, 1)] as const
    const visits = this.#visitFactory!.createNurseRangeCollection(...range)
    const workShifts = this.#workShiftFactory!.createWorkShiftNurseCollection(...range)
    for (const { events } of [visits, workShifts]) {
      events.on('allFetched', () => this.#look({ hasFailed: false, lastUpdateAt: this.#oldestUpdate() }))
      events.on('fetchError', () => this.#look({ hasFailed: true }))
    }
    visits.events.on('allFetched', () => {
      this.#look({ isMissing: false })
      // No visit shows its medicines without the catalogue, and its first request may have failed.
      getServices().catch(() => undefined)
      this.#stopLoadingAhead ??= loadDayAhead(vl.user.id!, getDayAfter(now(), 1))
    })
    visits.events.on('vl:noData', () => {
      if (visits === this.visits) this.#look({ hasFailed: true, isMissing: true })
    })
    runInAction(() => Object.assign(this, { visits, workShifts }))
    void this.#draw(visits, workShifts)
  }

  /** Waits for clients and work shifts, which are read a moment after the visits: otherwise the rows would jump. */
  async #draw(visits: MobileVisitNurseCollection, workShifts: WorkShiftNurseCollection) {
    await when(() => visits.state !== 'loading')
    const ids = visits.map((visit) => visit.getClientId()).filter((id) => id != null)
    const others = [...ids.map((id) => getClient(id)), when(() => workShifts.state !== 'loading')]
    await Promise.race([Promise.allSettled(others), delay(longestWaitForOthers)])
    if (visits !== this.visits) return
    runInAction(() => {
      this.shown = visits
      this.shownWorkShifts = workShifts
      this.lastUpdateAt ??= this.#oldestUpdate()
    })
  }

  #look(found: Partial<Pick<CarerDay, 'hasFailed' | 'isMissing' | 'lastUpdateAt'>>) {
    runInAction(() => Object.assign(this, found, { checkedAt: now() }))
  }

  /** Null while a list has never been loaded. */
  #oldestUpdate() {
    const times = this.collections.map((list) =>
      Math.max(list._fetchTimestamp ?? 0, list._pingTimestamp ?? 0),
    )
    return Math.min(...times) || null
  }
}
