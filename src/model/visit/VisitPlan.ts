import { getBilledMinutes } from '../../common/billing'
import { now } from '../../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../../common/constants'
import { compareDays, getCompanyDayAfter, getDateStart, treatAsUTC, type Instant } from '../../common/dates'
import { calculateDistance } from '../../common/distances'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitsUseActualTimeAsBilled } from '../../common/propertyNames'
import { sameId } from '../../common/sameId'
import { getObjections } from '../../common/suitability'
import { vl } from '../../common/vl'
import type { AddressRecord } from '../address/AddressRecord'
import type { ChangeOptions } from '../Model'
import type { AdditionalNurseActivity } from './AdditionalNurseActivity'
import { AdditionalNurseActivityCollection } from './AdditionalNurseActivityCollection'
import { EVisitStatusNotStarted, isStartedStatus } from './constants'
import { VisitContent, type Id } from './VisitContent'
import type { VisitRecord, VisitStatus } from './VisitRecord'

type CarerId = Id | null | undefined

/** The part of a client's record that says where a visit takes place. */
interface Located {
  get(name: 'clientAddress'): Pick<AddressRecord, 'latitude' | 'longitude'> | null | undefined
}

/** A visit's carers, times and place. Durations are in minutes. */
export class VisitPlan extends VisitContent {
  declare private activityList?: AdditionalNurseActivityCollection

  protected override changed(changes: Record<string, unknown>, options: ChangeOptions) {
    super.changed(changes, options)
    if ('additionalNurseActivities' in changes) this.refreshAdditionalNurseActivities()
  }

  getAdditionalUsers(): number[] {
    return [...(this.get('additionalUsers') ?? [])]
  }

  setAdditionalUsers(ids: number[]) {
    this.set('additionalUsers', [...ids])
  }

  /** Whether the carer is assigned to the visit, or would be with the given fields. */
  allocatedToUser(carerId: CarerId, { nurse_id, additionalUsers }: Partial<VisitRecord> = this.attributes) {
    return carerId != null && [nurse_id, ...(additionalUsers ?? [])].some((id) => sameId(id, carerId))
  }

  /** Whether this is the main carer. */
  hasNurse(carerId: CarerId) {
    return sameId(this.get('nurse_id'), carerId)
  }

  isAllocated() {
    return this.get('nurse_id') != null
  }

  /** @public */
  numberOfCarers() {
    return 1 + this.getAdditionalUsers().length
  }

  actualNumberOfCarers() {
    return (this.isAllocated() ? 1 : 0) + this.getAdditionalUsers().length
  }

  getRequiredUsers() {
    return this.get('requiredUsers') || this.getRecurrence()?.requiredUsers
  }

  /** Adds a carer, as the main one if there is none yet. */
  addCarer(carerId: Id) {
    if (this.allocatedToUser(carerId)) return
    if (this.isAllocated()) this.setAdditionalUsers([...this.getAdditionalUsers(), Number(carerId)])
    else this.setCarerId(Number(carerId))
  }

  /** Removes a carer. The first additional one replaces a main carer. A visit without carers has no planned time. */
  removeCarer(carerId: Id) {
    if (!this.allocatedToUser(carerId)) return
    const others = this.getAdditionalUsers().filter((id) => !sameId(id, carerId))
    if (!this.hasNurse(carerId)) this.setAdditionalUsers(others)
    else if (others.length) this.set({ nurse_id: others[0], additionalUsers: others.slice(1) })
    else this.set({ nurse_id: null, plannedStartTime: null, plannedEndTime: null })
  }

  /** The additional carers' own status and times, kept in step with the field. */
  getAdditionalNurseActivities(): AdditionalNurseActivityCollection {
    return (this.activityList ??= new AdditionalNurseActivityCollection(
      this.get('additionalNurseActivities') ?? [],
    ))
  }

  setAdditionalNurseActivities(activities: AdditionalNurseActivityCollection) {
    this.set('additionalNurseActivities', activities.toJSON())
  }

  refreshAdditionalNurseActivities() {
    this.activityList?.set(this.get('additionalNurseActivities') ?? [])
  }

  /** An additional carer's activity; nothing for the main carer. */
  getActivityOf(carerId: CarerId): AdditionalNurseActivity | undefined {
    if (carerId == null || this.hasNurse(carerId)) return undefined
    return this.getAdditionalNurseActivities().find((activity) => sameId(activity.get('nurseId'), carerId))
  }

  /** The status of the visit for one carer, by default the main one. */
  getStatus(carerId?: CarerId): VisitStatus {
    const activity = this.isCancelled() ? undefined : this.getActivityOf(carerId)
    return activity ? activity.get('status') : this.get('status')
  }

  /** @public */
  isStartedForUser(userId: Id) {
    return isStartedStatus(this.getStatus(userId))
  }

  isNotStartedByAnyone() {
    const statuses = [
      this.get('status'),
      ...this.getAdditionalNurseActivities().map((one) => one.get('status')),
    ]
    return statuses.every((status) => status === EVisitStatusNotStarted)
  }

  getActualStartTime(carerId?: CarerId) {
    const activity = this.getActivityOf(carerId)
    return activity ? activity.get('startTime') : this.get('actualStartTime')
  }

  getActualEndTime(carerId?: CarerId) {
    const activity = this.getActivityOf(carerId)
    return activity ? activity.get('endTime') : this.get('actualEndTime')
  }

  /** When the main carer tapped start. Unknown for additional carers. @public */
  getUserStartTime(carerId?: CarerId) {
    return carerId == null || this.hasNurse(carerId) ? this.get('userStartTime') : undefined
  }

  /** @public */
  getUserEndTime(carerId?: CarerId) {
    return carerId == null || this.hasNurse(carerId) ? this.get('userEndTime') : undefined
  }

  /** @public */
  hasValidActualTimes(carerId?: CarerId) {
    const start = this.getActualStartTime(carerId)
    const end = this.getActualEndTime(carerId)
    return !!start && !!end && end > start
  }

  getPlannedStartTime() {
    return this.get('plannedStartTime')
  }

  getPlannedEndTime() {
    return this.get('plannedEndTime')
  }

  /** @public */
  setPlannedStartTime(time: number | null) {
    this.set('plannedStartTime', time)
  }

  /** @public */
  setPlannedEndTime(time: number | null) {
    this.set('plannedEndTime', time)
  }

  getSlotStartTime() {
    return this.get('recurrenceInfo.slotStartTime') ?? this.getRecurrence()?.slotStartTime
  }

  getSlotEndTime() {
    return this.get('recurrenceInfo.slotEndTime') ?? this.getRecurrence()?.slotEndTime
  }

  /** @public */
  setSlotStartTime(time: number) {
    this.set('recurrenceInfo.slotStartTime', time)
  }

  setSlotEndTime(time: number) {
    this.set('recurrenceInfo.slotEndTime', time)
  }

  getStartTime() {
    return this.getPlannedStartTime() ?? this.getSlotStartTime()
  }

  getEndTime() {
    return this.getPlannedEndTime() ?? this.getSlotEndTime()
  }

  isToday() {
    return [this.getPlannedStartTime(), this.getPlannedEndTime()].some(
      (time) => time != null && compareDays(time, now()),
    )
  }

  /** @public */
  isInThePast() {
    const end = this.getEndTime()
    return end != null && end < getDateStart(now()).getTime()
  }

  /** Turns a slot into a planned visit of a carer. Fields that were emptied for this visit alone stay empty. */
  init(carerId: number) {
    const { slotStartTime, duration, recurrence } = this.get('recurrenceInfo')
    this.set({
      plannedStartTime: slotStartTime,
      plannedEndTime: slotStartTime === null ? null : slotStartTime + duration * TIME_MINUTE,
      description: this.get('description') ?? recurrence.description,
      nurse_id: carerId,
      services: this.get('services') ?? recurrence.services,
      requiredCompliances: this.get('requiredCompliances') ?? recurrence.requiredCompliances,
    })
  }

  /** Extends the slot if it is shorter than the visit. */
  expandSlotToDuration() {
    const start = this.getSlotStartTime()
    const end = this.getSlotEndTime()
    const duration = Math.trunc(this.getDuration()) * TIME_MINUTE
    if (start == null || end == null || end - start >= duration) return
    this.setSlotEndTime(start - (start % TIME_SECOND) + duration)
  }

  getDuration(): number {
    const start = this.getPlannedStartTime()
    const end = this.getPlannedEndTime()
    if (start && end) return (end - start) / TIME_MINUTE
    return this.get('recurrenceInfo.duration') || this.getRecurrence()?.duration || 0
  }

  /** A series that is not saved yet takes the duration of its first visit. */
  setDuration(minutes: number) {
    this.set('recurrenceInfo.duration', minutes)
    if (this.getRecurrence()?.id == null) this.set('recurrenceInfo.recurrence.duration', minutes)
  }

  /** @public */
  getReportedDuration() {
    const start = this.get('actualStartTime')
    const end = this.get('actualEndTime')
    return start && end ? (end - start) / TIME_MINUTE : undefined
  }

  /** Billed minutes: as stored, or else calculated from the reported or planned time. */
  getBilledDurationForCarer(carerId?: CarerId): number {
    const activity = this.getActivityOf(carerId)
    return getBilledMinutes(
      {
        status: this.getStatus(carerId),
        plannedStartTime: this.getPlannedStartTime(),
        plannedEndTime: this.getPlannedEndTime(),
        actualStartTime: this.getActualStartTime(carerId),
        actualEndTime: this.getActualEndTime(carerId),
        billedByHand: (activity ? activity.get('billedTime') : this.get('billableTime')) ?? null,
      },
      {
        roundingMethod: vl.productCollection?.get(this.getVisitTypeId())?.getVisitTypeRoundingMethod(),
        usesReportedTime: isPropertyEnabled(EPropertyVisitsUseActualTimeAsBilled) ?? false,
      },
    )
  }

  /** For all carers together. @public */
  getBilledDuration() {
    return this.#activitiesInUse().reduce(
      (sum, activity) => sum + this.getBilledDurationForCarer(activity.get('nurseId')),
      this.getBilledDurationForCarer(),
    )
  }

  /** @public */
  getCombinedActualDuration() {
    const spans = [
      [this.get('actualStartTime'), this.get('actualEndTime')],
      ...this.#activitiesInUse().map((activity) => [activity.get('startTime'), activity.get('endTime')]),
    ]
    return spans.reduce(
      (sum, [start, end]) => sum + (start && end ? Math.ceil((end - start) / TIME_MINUTE) : 0),
      0,
    )
  }

  #activitiesInUse() {
    const carers = this.getAdditionalUsers()
    return this.getAdditionalNurseActivities().filter(
      (activity) => !activity.get('isDeleted') && carers.some((id) => sameId(id, activity.get('nurseId'))),
    )
  }

  /**
   * The start of the visit on a day's time axis, in milliseconds of wall-clock time: 10:00 is ten hours after the day's start
   * even if the clocks change that night. With `slotTimesOnly`, the planned start only counts if several carers are needed. Null
   * if there is no time.
   */
  getCompensatedDifferenceSinceDayStart(dayStart: Instant, slotTimesOnly = false) {
    const planned = this.getPlannedStartTime()
    const usePlanned = planned != null && (!slotTimesOnly || (this.getRequiredUsers() ?? 0) > 1)
    return clockTimeSince(dayStart, usePlanned ? planned : this.get('recurrenceInfo.slotStartTime'))
  }

  getCompensatedDifferenceSinceDayStartForActual(dayStart: Instant, carerId?: CarerId) {
    return clockTimeSince(dayStart, this.getActualStartTime(carerId))
  }

  /** @public */
  getCompensatedDifferenceSinceDayStartForSlot(dayStart: Instant) {
    return clockTimeSince(dayStart, this.getSlotStartTime())
  }

  /** The visit's location in degrees. Both are 0 if it isn't known. */
  getLocation(client?: Located | null) {
    const address =
      this.get('taskType.visitPlannedLocation') ??
      (client ?? vl.clientCollection?.get(this.getClientId()))?.get('clientAddress')
    return { lat: address?.latitude || 0, lng: address?.longitude || 0 }
  }

  hasLocation() {
    const { lat, lng } = this.getLocation()
    return lat !== 0 || lng !== 0
  }

  /** Kilometres from the visit's location. */
  calculateDistance(latitude: number, longitude: number) {
    const { lat, lng } = this.getLocation()
    return calculateDistance(lat, lng, latitude, longitude)
  }

  calculateDistanceBetween(visit: VisitPlan) {
    const { lat, lng } = visit.getLocation()
    return this.calculateDistance(lat, lng)
  }

  /** The reasons against a carer: the client doesn't want them, or they lack a required certification on the day of the visit. */
  getObjections(carerId: CarerId) {
    const requiredCompliances = this.get('requiredCompliances') ?? []
    // A board calls this for every visit, so it only observes the carers' certifications where they matter.
    const carer = requiredCompliances.length ? vl.nurseCollection?.get(carerId) : undefined
    return getObjections({
      carerId: carerId ?? null,
      certifications: carer?.get('certifications') ?? [],
      unwantedNurses: vl.clientCollection?.get(this.getClientId())?.get('unwantedNurses') ?? [],
      requiredCompliances,
      day: requiredCompliances.length ? getCompanyDayAfter(this.getStartTime() ?? now(), 0) : 0,
    })
  }

  /** Whether the carer holds every required certification on the day of the visit. @public */
  complianceMatchForCarerId(carerId: CarerId) {
    return !this.getObjections(carerId).includes('uncertified')
  }
}

const clockTimeSince = (dayStart: Instant, time: number | null | undefined) =>
  time == null ? null : treatAsUTC(time).getTime() - treatAsUTC(dayStart).getTime()
