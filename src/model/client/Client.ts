import { now } from '../../common/clock'
import { TIME_DAY } from '../../common/constants'
import { createCustom1Validators } from '../../common/customFields'
import {
  getDateFromModelDateString,
  getDateStart,
  getDayAsUTC,
  onCompanyClock,
  type Instant,
} from '../../common/dates'
import { ImportantFieldValidator } from '../../common/ImportantFieldValidator'
import { getFullName } from '../../common/names'
import { isInDemo } from '../../common/properties'
import { EPropertyImportantClientFields } from '../../common/propertyNames'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { trackIntercomEvent } from '../../common/trackIntercomEvent'
import {
  tryValidateEmail,
  tryValidateHealthCareId,
  tryValidateModelDateOrDateTime,
  tryValidatePhonenumberAllowLocal,
  validateNotNullOrEmpty,
  validateTrimmedPostalCode,
  type CheckResult,
} from '../../common/validators'
import { addressLine } from '../address/addressLine'
import type { Collection } from '../Collection'
import { changeListOf, listOf } from '../listOf'
import { isInUse } from '../medicine/isInUse'
import { getSlotLabels } from '../medicine/slotLabels'
import { Model, type Invalid, type Operation, type SyncOptions } from '../Model'
import { teamsOfMenu } from '../team/teamsOfMenu'
import { ClientConditionCollection, type ClientCondition } from './ClientCondition'
import type { ClientRecord, DiagnosisRecord, NamedEntryRecord } from './ClientRecord'
import { ClientServiceCollection, type ClientService } from './ClientService'
import { clientDefaults } from './clientDefaults'
import {
  AllergyCollection,
  EquipmentCollection,
  HelpToolCollection,
  InjuryCollection,
  LocalizableItem,
  SensitivityCollection,
} from './LocalizableItem'
import { NotesForClientCollection } from './Note'
import { RiskCollection } from './Risk'

const listItems = {
  injuries: InjuryCollection,
  allergies: AllergyCollection,
  sensitivities: SensitivityCollection,
  helptools: HelpToolCollection,
  equipments: EquipmentCollection,
}
type ListName = keyof typeof listItems

export class Client extends Model<ClientRecord> {
  /** Makes the next save remove the carers from visits after the end of the service. */
  declare releaseAllocatedVisits: boolean
  declare customFieldsRequired: boolean
  /** A picture chosen for upload. */
  declare newImage: Blob | null

  protected override defaults() {
    return clientDefaults()
  }

  protected override lists() {
    return [
      'teamsForClient',
      'healthServices',
      'conditions',
      'nurses',
      'unwantedNurses',
      'customerNotes',
      'medicines',
    ]
  }

  protected override times() {
    return ['dateOfBirth']
  }

  protected override setUp() {
    this.releaseAllocatedVisits = false
    this.customFieldsRequired = false
    this.newImage = null
    this.attributes.teamsForClient ??= this.isNew() ? teamsOfMenu() : []
  }

  protected override urlRoot(): string {
    return this.releaseAllocatedVisits ? 'clients/releaseAllocatedVisits' : 'clients'
  }

  override clone() {
    const { releaseAllocatedVisits, customFieldsRequired } = this
    return Object.assign(super.clone(), { releaseAllocatedVisits, customFieldsRequired })
  }

  protected override async sync(operation: Operation, options: SyncOptions) {
    const answer = await super.sync(operation, options)
    if (operation === 'create') trackIntercomEvent('client_created')
    return answer
  }

  override getValidators() {
    const checks: Partial<Record<string, (value: never) => CheckResult>> = {
      firstnames: validateNotNullOrEmpty,
      lastname: validateNotNullOrEmpty,
      email: tryValidateEmail,
      phone: tryValidatePhonenumberAllowLocal,
      phone2: tryValidatePhonenumberAllowLocal,
      dateOfBirth: tryValidateModelDateOrDateTime,
      healthCareId: tryValidateHealthCareId,
      'clientServiceInformation.serviceStartDate': tryValidateModelDateOrDateTime,
      'clientServiceInformation.serviceEndDate': tryValidateModelDateOrDateTime,
      'clientAddress.addressPostalCode': validateTrimmedPostalCode,
    }
    if (this.customFieldsRequired) createCustom1Validators(checks, 'clientCustom1Model')
    return checks
  }

  override validate(): Invalid | undefined {
    const invalid = super.validate()
    const { serviceStartDate, serviceEndDate } = this.get('clientServiceInformation')
    const start = toDate(serviceStartDate)
    const end = toDate(serviceEndDate)
    if (!start || !end || !(start >= end)) return invalid
    const dateErrorContainer = t('clients.serviceInformation.service end after start')
    return { isValid: false, messages: { dateErrorContainer, ...invalid?.messages } }
  }

  /** Checks the fields that the organisation wants filled in. */
  validateImportantFields() {
    return ImportantFieldValidator.validate(this, EPropertyImportantClientFields)
  }

  /** Sets whether the organisation's required custom fields must be filled in. */
  requireCustomFields(areRequired: boolean) {
    this.customFieldsRequired = areRequired
  }

  trim() {
    const { addressPostalCode } = this.get('clientAddress')
    if (addressPostalCode) this.set('clientAddress.addressPostalCode', addressPostalCode.trim())
  }

  /** @public */
  getNewImage() {
    return this.newImage
  }

  /** @public */
  setNewImage(image: Blob | null) {
    this.newImage = image
  }

  getFirstnames() {
    return this.get('firstnames')
  }

  getFullName() {
    return getFullName(this.get('firstnames'), this.get('lastname'))
  }

  getCustomId() {
    return this.get('customId')
  }

  getDateOfBirth() {
    return this.get('dateOfBirth')
  }

  isDateOfBirthSet() {
    return this.get('dateOfBirth') != null
  }

  getFullLocalizedAddress() {
    return addressLine(this.get('clientAddress'))
  }

  getAccessToHome() {
    return this.get('clientAddress.accessToHome')
  }

  /** The id of the client's bed sensor in the sensor's own service. It is typed by hand, so it may have a trailing space. */
  getSensorFeed() {
    return this.get('custom1')?.sensorFeedId?.c1?.trim() || null
  }

  getDefaultVisitTypeId() {
    const { defaultVisitTypeId, defaultVisitType } = this.get('clientServiceInformation')
    return defaultVisitTypeId ?? defaultVisitType?.id ?? null
  }

  /** Whether the last day of the service is before today. */
  hasServiceEnded() {
    const end = toDate(this.get('clientServiceInformation.serviceEndDate'))
    return end !== null && getDateStart(end) < getDateStart(now())
  }

  /** Whether the service has ended by the time a visit begins. */
  hasServiceEndedAt(start: number) {
    const end = this.get('clientServiceInformation.serviceEndDate')
    return Boolean(end && start > end)
  }

  getTeamsForClient() {
    return this.get('teamsForClient')
  }

  /** @public */
  setTeamsForClient(teams: number[]) {
    if (!Array.isArray(teams)) throw new Error('Invalid value for client teams')
    this.set('teamsForClient', teams)
  }

  isPreferredNurse(carerId: number | string | null) {
    return (this.get('nurses') ?? []).some((id) => sameId(id, carerId))
  }

  isUnwantedNurse(carerId: number | string | null) {
    return (this.get('unwantedNurses') ?? []).some((id) => sameId(id, carerId))
  }

  getCurrentMedicines() {
    return this.getActiveMedicinesForDay(now())
  }

  /** Includes medicines that begin on the next day. */
  getActiveMedicinesForDay(date: Instant) {
    const day = getDayAsUTC(date)
    return (this.get('medicines') ?? []).filter((medicine) => isInUse(medicine, day, day + TIME_DAY))
  }

  getMedicineLabels() {
    return getSlotLabels(this.get('medicineLabels'))
  }

  getDiagnosis(): DiagnosisRecord[] | null | undefined {
    const diagnosis = this.get('diagnosis')
    if (diagnosis || !isInDemo()) return diagnosis
    const start = new Date(1999, 3, 7).getTime()
    return [{ name: 'Diagnosis X from Effica', description: null, start, end: null }]
  }

  getRisks() {
    const risks = [this.get('risks') ?? []].flat()
    const isSample = !risks.length && isInDemo()
    return new RiskCollection(isSample ? [{ level: 0, value: 'Client risks from Effica' }] : risks)
  }

  getLaboratoryResults() {
    return this.get('laboratoryData')?.results
  }

  /** The pinned notes. */
  getNotes(): NotesForClientCollection {
    return listOf(NotesForClientCollection, this.attributes.customerNotes)
  }

  setNotes(notes: NotesForClientCollection) {
    this.set('customerNotes', notes.toJSON())
  }

  changeNotes(change: (notes: NotesForClientCollection) => void) {
    this.set('customerNotes', changeListOf(NotesForClientCollection, this.attributes.customerNotes, change))
  }

  get services(): ClientServiceCollection {
    return listOf(ClientServiceCollection, this.attributes.services)
  }

  get healthServices(): ClientServiceCollection {
    return listOf(ClientServiceCollection, this.attributes.healthServices)
  }

  get conditions(): ClientConditionCollection {
    return listOf(ClientConditionCollection, this.attributes.conditions)
  }

  getService(entry: ClientService) {
    return this.services.getLike(entry)
  }

  /** @public */
  getHealthService(entry: ClientService) {
    return this.healthServices.getLike(entry)
  }

  addService(entry: ClientService) {
    this.#changeServices('services', (list) => list.put(entry))
  }

  /** @public */
  addHealthService(entry: ClientService) {
    this.#changeServices('healthServices', (list) => list.put(entry))
  }

  removeService(entry: ClientService) {
    this.#changeServices('services', (list) => list.take(entry))
  }

  /** @public */
  removeHealthService(entry: ClientService) {
    this.#changeServices('healthServices', (list) => list.take(entry))
  }

  #changeServices(name: 'services' | 'healthServices', change: (list: ClientServiceCollection) => void) {
    this.set(name, changeListOf(ClientServiceCollection, this.attributes[name], change))
  }

  /** @public */
  getCondition(id: number | string) {
    return this.conditions.get(id)
  }

  /** @public */
  addCondition(condition: ClientCondition) {
    this.#changeConditions((list) => list.add(condition, { merge: true }))
  }

  /** @public */
  removeCondition(condition: ClientCondition) {
    // An unsaved condition has no id, so it is found by its position.
    const place = this.conditions.models.indexOf(condition)
    this.#changeConditions((list) => {
      const entry = list.get(condition.id) ?? list.at(place)
      if (entry && (condition.id || place >= 0)) list.remove(entry)
    })
  }

  #changeConditions(change: (list: ClientConditionCollection) => void) {
    this.set('conditions', changeListOf(ClientConditionCollection, this.attributes.conditions, change))
  }

  /** The services for the client and their conditions. One that is needed twice is listed twice. @public */
  getAllServiceIds() {
    return [
      ...this.services,
      ...this.healthServices,
      ...this.conditions.models.flatMap((condition) => condition.getServices().models),
    ].map((entry) => entry.getServiceId())
  }

  getCollectionBasedOnId(name: ListName) {
    return listOf<LocalizableItem, Collection<LocalizableItem>>(listItems[name], this.attributes[name])
  }

  /** Adds an entry unless one with the same name exists. @public */
  addLocalizableItem(item: Partial<NamedEntryRecord>, name: ListName): boolean {
    const held = this.get(name)
    const isHeld = held.some(
      ({ nameFI, nameEN }) =>
        (item.nameFI && item.nameFI === nameFI) || (item.nameEN && item.nameEN === nameEN),
    )
    if (!isHeld) this.set(name, [...held, new LocalizableItem(item).toJSON()])
    return !isHeld
  }

  /** @public */
  removeLocalizableItem(item: Partial<NamedEntryRecord>, name: ListName) {
    const held = this.get(name)
    const key = item.nameFI ? 'nameFI' : 'nameEN'
    const same = held.find((one) => one[key] === item[key])
    this.set(
      name,
      held.filter((one) => one !== same),
    )
  }
}

/** A date field holds milliseconds or, as typed, "yyyy-mm-dd". */
const toDate = (value: number | string | null | undefined) =>
  typeof value === 'number' ? new Date(onCompanyClock(value)) : getDateFromModelDateString(value)
