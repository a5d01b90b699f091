import { getDateStart } from '../../common/dates'
import { separateFrequency } from '../../common/frequency'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { validateNumberBetween, type CheckResult } from '../../common/validators'
import { vl } from '../../common/vl'
import type { Collection } from '../Collection'
import { Model, type ChangeOptions } from '../Model'
import { ServiceCollection } from '../service/ServiceCollection'
import type { ServiceValue } from '../service/ServiceValue'
import { ServiceValueCollection } from '../service/ServiceValueCollection'
import { ComplianceCollection } from '../user/ComplianceCollection'
import {
  EVisitStatusCancelled,
  EVisitStatusNotStarted,
  EVisitStatusOk,
  EVisitTypeVisit,
  isStartedStatus,
} from './constants'
import type { SleepIn } from './features/SleepIn'
import type { VisitFeature } from './features/VisitFeature'
import { VisitFeatureCollection } from './features/VisitFeatureCollection'
import { noCancellation, visitDefaults } from './visitDefaults'
import type { CancellationReason, VisitRecord } from './VisitRecord'

export type Id = number | string

const minutesInDay = 24 * 60

/** The content of a visit: its fields, its services with their recorded values, its features and its cancellation. */
export class VisitContent extends Model<VisitRecord> {
  declare private valueList?: ServiceValueCollection
  declare private featureList?: VisitFeatureCollection

  protected override defaults(): Partial<VisitRecord> {
    return visitDefaults()
  }

  /** Null means that the series decides. */
  protected override keepsNull() {
    return true
  }

  protected override lists() {
    return ['serviceValues', 'additionalUsers', 'additionalNurseActivities']
  }

  protected override setUp(options: ChangeOptions) {
    if (this.getRecurrence()?.seriesStartTime == null) this.updateSeriesStartTime(options)
    if (!this.get('features')) this.set('features', [], { doNotCache: true })
  }

  protected override changed(changes: Record<string, unknown>, options: ChangeOptions) {
    super.changed(changes, options)
    if (options.fromLists) return
    if ('serviceValues' in changes) this.reloadServiceValues()
    if ('features' in changes) this.featureList?.reset(this.get('features') ?? [])
  }

  /** A repeating series begins on the day of its first slot. */
  updateSeriesStartTime(options?: ChangeOptions) {
    const { frequency, slotStartTime } = this.getRecurrence() ?? {}
    if (!frequency || !slotStartTime) return
    this.set('recurrenceInfo.recurrence.seriesStartTime', getDateStart(slotStartTime).getTime(), options)
  }

  override getValidators() {
    return { frequency: this.validateFrequency }
  }

  validateFrequency(value: string | null): CheckResult {
    return separateFrequency(value)
      ? { isValid: true }
      : { isValid: false, message: t('validation.invalid frequency value') }
  }

  /** @public */
  validateSlotSpan(value: string | number | null) {
    return validateNumberBetween(value, 0, minutesInDay)
  }

  /** @public */
  validateDuration(value: string | number | null) {
    return validateNumberBetween(value, 0, minutesInDay)
  }

  getCarerId() {
    return this.get('nurse_id')
  }

  setCarerId(id: number | null) {
    this.set('nurse_id', id)
  }

  getClientId() {
    return this.get('client_id')
  }

  hasClient() {
    return !!this.getClientId()
  }

  getTaskType() {
    return this.get('taskType')
  }

  isClientVisit() {
    return this.get('taskType.type') === EVisitTypeVisit
  }

  /** The same as `isClientVisit`, under the name that others use. @public */
  isTaskTypeVisit() {
    return this.isClientVisit()
  }

  isTask() {
    return !this.isClientVisit()
  }

  isComplete() {
    return this.get('status') === EVisitStatusOk
  }

  isNotStarted() {
    return this.get('status') === EVisitStatusNotStarted
  }

  isCancelled() {
    return this.get('status') === EVisitStatusCancelled
  }

  isStarted() {
    return isStartedStatus(this.get('status'))
  }

  hasStartLocation() {
    return !!this.get('visitLocation.startLocationLat')
  }

  hasEndLocation() {
    return !!this.get('visitLocation.endLocationLat')
  }

  getDescription() {
    return this.get('description')
  }

  getRecurrenceInfo() {
    return this.get('recurrenceInfo')
  }

  getRecurrence() {
    return this.get('recurrenceInfo.recurrence')
  }

  /** Whether the visit falls into an absence. */
  isInterrupted() {
    return !!this.get('recurrenceInfo.isInterrupted')
  }

  isPreferredCarerForVisit(carerId: Id) {
    return sameId(this.get('recurrenceInfo.preferredCarerId'), carerId)
  }

  getInvoiceContactId() {
    return this.get('serviceFormId')
  }

  /** @public */
  getDefaultInvoiceContactId() {
    return this.get('defaultServiceFormId')
  }

  getVisitTypeId() {
    return this.get('visitTypeId')
  }

  getDefaultVisitTypeId() {
    return this.get('defaultVisitTypeId')
  }

  getInvoiceContactName() {
    return getInvoiceContactName(this.getInvoiceContactId())
  }

  getVisitTypeName() {
    return vl.settings().getVisitTypeNameById(this.getVisitTypeId())
  }

  getRevisionTimestamp() {
    return this.get('revisionTimestamp')
  }

  getRevisionUserId() {
    return this.get('revisionUserId')
  }

  getVerificationError() {
    return this.get('verificationError')
  }

  /** @public */
  getVisitTimeTypeIds() {
    return this.get('visitTimeTypeIds')
  }

  /** @public */
  setVisitTimeTypeIds(ids: number[]) {
    this.set('visitTimeTypeIds', ids)
  }

  getCancellationReason() {
    return this.get('cancellation.cancellationReason')
  }

  getCancellationNotes() {
    return this.get('cancellation.cancellationNotes')
  }

  getCancellationUserId() {
    return this.get('cancellation.cancellationUserId')
  }

  getCancellationTimestamp() {
    return this.get('cancellation.cancellationTimestamp')
  }

  setAsCancelled(reason: CancellationReason, notes: string) {
    this.set({
      'cancellation.cancellationReason': reason,
      'cancellation.cancellationNotes': notes,
      status: EVisitStatusCancelled,
    })
  }

  setAsNotStarted() {
    this.set({ cancellation: noCancellation(), status: EVisitStatusNotStarted })
  }

  /**
   * The values recorded on the visit, built on first use. Screens change them in place and call `updateElements` before a save.
   */
  get serviceValues(): ServiceValueCollection {
    return (this.valueList ??= new ServiceValueCollection(this.get('serviceValues')))
  }

  /** Takes over changes that were made to the field elsewhere. */
  reloadServiceValues() {
    this.valueList?.reset(this.get('serviceValues'))
  }

  addServiceValue(value: ServiceValue, options?: ChangeOptions) {
    this.serviceValues.add(value, { merge: true })
    this.set('serviceValues', this.serviceValues.toJSON(), { ...options, fromLists: true })
  }

  /** @public */
  removeServiceValue(id: Id) {
    const value = this.serviceValues.get(id)
    if (value) this.serviceValues.remove(value)
    this.set('serviceValues', this.serviceValues.toJSON(), { fromLists: true })
  }

  /** @public */
  setServiceValues(values: ServiceValueCollection) {
    this.set('serviceValues', values.toJSON())
  }

  getServiceValuesForElementId(elementId: Id) {
    return this.serviceValues.filter((value) => sameId(value.get('serviceElementId'), elementId))
  }

  /** In the order of the service's elements. */
  getServiceValuesForServiceId(serviceId: Id) {
    const elements = vl.serviceCollection?.get(serviceId)?.elements.models ?? []
    return elements.flatMap((element) => this.getServiceValuesForElementId(element.id!))
  }

  /** Built on first use, and changed in place like the service values. */
  get features(): VisitFeatureCollection {
    return (this.featureList ??= new VisitFeatureCollection(this.get('features') ?? []))
  }

  getFeature(featureType: 'SLEEP_IN'): SleepIn | undefined
  getFeature(featureType: string): VisitFeature | undefined
  getFeature(featureType: string) {
    return this.features.find((feature) => feature.get('featureType') === featureType)
  }

  /** Adds the feature unless the visit has one of that type. */
  setFeature(featureType: string, feature: VisitFeature | SleepIn) {
    if (!this.getFeature(featureType)) this.features.add(feature)
  }

  /** Writes the service values and features, as changed by the screens, into the visit. */
  updateElements() {
    this.set(
      { serviceValues: this.serviceValues.toJSON(), features: this.features.toJSON() },
      { fromLists: true },
    )
  }

  /** The visit's services in the catalogue's order. */
  getServices() {
    return new ServiceCollection(recordsOf(vl.serviceCollection, this.get('services')))
  }

  hasService(id: Id) {
    return holds(this.get('services'), id)
  }

  /** Returns false if the visit already has the service. */
  addService(id: Id) {
    if (this.hasService(id)) return false
    this.set('services', inOrderOf(vl.serviceCollection, [...(this.get('services') ?? []), Number(id)]))
    return true
  }

  removeService(id: Id) {
    if (!this.hasService(id)) return false
    this.set('services', inOrderOf(vl.serviceCollection, without(this.get('services'), id)))
    return true
  }

  /** The certifications that a carer must hold, sorted by name. @public */
  getRequiredCompliances() {
    return new ComplianceCollection(recordsOf(vl.compliancesCollection, this.get('requiredCompliances')))
  }

  hasCompliance(id: Id) {
    return holds(this.get('requiredCompliances'), id)
  }

  addCompliance(id: Id) {
    if (this.hasCompliance(id)) return false
    const ids = [...(this.get('requiredCompliances') ?? []), Number(id)]
    this.set('requiredCompliances', inOrderOf(vl.compliancesCollection, ids))
    return true
  }

  removeCompliance(id: Id) {
    if (!this.hasCompliance(id)) return false
    const ids = without(this.get('requiredCompliances'), id)
    this.set('requiredCompliances', inOrderOf(vl.compliancesCollection, ids))
    return true
  }
}

export const getInvoiceContactName = (id: number | null | undefined) =>
  vl.settings().getInvoiceContactWithId(id)?.getLocalizedName() || '-'

const holds = (ids: number[] | null, id: Id) => !!ids?.some((one) => sameId(one, id))
const without = (ids: number[], id: Id) => ids.filter((one) => !sameId(one, id))

const recordsOf = <M extends Model<any>>(catalogue: Collection<M> | null, ids: number[] | null) =>
  (ids ?? []).map((id) => catalogue?.get(id)).filter((record) => record !== undefined)

/** The ids in the order of their catalogue. Ids that it lacks, for example because it isn't loaded yet, go to the end. */
function inOrderOf(catalogue: Collection | null, ids: number[]) {
  const known = (catalogue?.models ?? []).map(({ id }) => id!).filter((id) => holds(ids, id))
  return [...known, ...ids.filter((id) => !holds(known, id))]
}
