import { EGenderUnspecified, ENurseTravelMethodUnspecified } from '../../common/constants'
import { createCustom1Validators } from '../../common/customFields'
import { ImportantFieldValidator } from '../../common/ImportantFieldValidator'
import { localizedName } from '../../common/localizedName'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyImportantCarerFields, EPropertyKnowsContract } from '../../common/propertyNames'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { trackIntercomEvent } from '../../common/trackIntercomEvent'
import {
  check,
  tryValidateHealthCareId,
  tryValidateModelDateOrDateTime,
  validateTrimmedPostalCode,
} from '../../common/validators'
import { vl } from '../../common/vl'
import { addressLine } from '../address/addressLine'
import { noAddress } from '../address/AddressRecord'
import { changeListOf, listOf } from '../listOf'
import type { Operation, SyncOptions } from '../Model'
import { teamsOfMenu } from '../team/teamsOfMenu'
import { SpecialityCollection } from './Speciality'
import { User, type Checks } from './User'
import { UserCertificationCollection, type UserCertification } from './UserCertification'
import type { CarerRecord, SpecialityRecord } from './UserRecord'

/** A carer. The password is the PIN. */
export class Nurse extends User<CarerRecord> {
  /** Marks a carer without an id as an existing one, who may keep their PIN. */
  declare stubId?: number
  /** The PIN typed a second time. */
  declare repassword: string | null
  declare customFieldsRequired: boolean
  /** Makes the next save remove the carer from upcoming visits. */
  declare releaseAllocatedVisits: boolean

  protected override defaults(): Partial<CarerRecord> {
    return {
      hasImage: false,
      homeAddress: noAddress(),
      startAddress: null,
      serviceInformation: { monthlyWorkMinutes: null, initialToilMinutes: null, workStartDate: null },
      dateOfBirth: null,
      icecontact: { ICEPhone: '', ICEContact: null, ICERelationship: null },
      travelMethod: ENurseTravelMethodUnspecified,
      employeeId: null,
      gender: EGenderUnspecified,
      ...super.defaults(),
    }
  }

  protected override lists() {
    return ['teamsForNurse', 'certifications', 'specialties', 'interruptions']
  }

  protected override times() {
    return ['dateOfBirth']
  }

  protected override setUp() {
    this.repassword = null
    this.customFieldsRequired = false
    this.releaseAllocatedVisits = false
    this.attributes.teamsForNurse ??= this.isNew() ? teamsOfMenu() : []
  }

  protected override urlRoot() {
    const hasAddress = this.releaseAllocatedVisits && isPropertyEnabled(EPropertyKnowsContract)
    return hasAddress ? 'nurses/releaseAllocatedVisits' : 'nurses'
  }

  override getValidators(): Checks {
    const { email, password, phonenumbers } = this.attributes
    const mayKeepPin = !this.isNew() || !!this.stubId
    const checks: Checks = {
      ...super.getValidators(),
      password: (pin: string | null | undefined) =>
        check(pin ? /^\d+$/.test(pin) : mayKeepPin, 'validation.enter a number'),
      sendEmail: (send: boolean | undefined) =>
        check(!send || !!(email && password), 'validation.enter a valid email and pin code'),
      sendSMS: (send: boolean | undefined) =>
        check(
          !send || !!(phonenumbers.phoneMobile && password),
          'validation.enter a valid phonenumber and pin code',
        ),
      'homeAddress.addressPostalCode': validateTrimmedPostalCode,
      personalID: tryValidateHealthCareId,
      dateOfBirth: tryValidateModelDateOrDateTime,
    }
    if (this.customFieldsRequired) createCustom1Validators(checks, 'nurseCustom1Model')
    return checks
  }

  /** Checks the fields that the organisation wants filled in. */
  validateImportantFields() {
    return ImportantFieldValidator.validate(this, EPropertyImportantCarerFields)
  }

  /** Sets whether the organisation's required custom fields must be filled in. */
  requireCustomFields(areRequired: boolean) {
    this.customFieldsRequired = areRequired
  }

  override clone() {
    const { stubId, customFieldsRequired, releaseAllocatedVisits } = this
    return Object.assign(super.clone(), { stubId, customFieldsRequired, releaseAllocatedVisits })
  }

  protected override async sync(operation: Operation, options: SyncOptions) {
    const answer = await super.sync(operation, options)
    if (operation === 'create') trackIntercomEvent('carer_created')
    return answer
  }

  trim() {
    const { addressPostalCode } = this.get('homeAddress')
    if (addressPostalCode) this.set('homeAddress.addressPostalCode', addressPostalCode.trim())
  }

  getTravelMethod() {
    return this.get('travelMethod')
  }

  getEmployeeId() {
    return this.get('employeeId')
  }

  /** @public */
  getHomeAddress() {
    return this.get('homeAddress')
  }

  /** @public */
  getStartAddress() {
    return this.get('startAddress')
  }

  getTeamsForNurse() {
    return this.get('teamsForNurse')
  }

  getMobilePhone() {
    return this.get('phonenumbers.phoneMobile')
  }

  /** @public */
  getFullLocalizedHomeAddress() {
    return addressLine(this.get('homeAddress'))
  }

  /** The name of the place where the carer's day begins. */
  getStartAddressName() {
    const start = this.get('startAddress')
    if (!start) return null
    const isAt = (id: number | null | undefined) => id != null && sameId(start.id, id)
    if (isAt(vl.settings().get('companyAddress').id)) return t('form.schedule.locations.office address')
    if (isAt(this.get('homeAddress').id)) return t('nurses.homeAddress')
    return localizedName(start.nameFI, start.nameEN) ?? ''
  }

  /** @public */
  setRepassword(repassword: string | null) {
    this.repassword = repassword
    return repassword !== null
  }

  /** @public */
  getRepassword() {
    return this.repassword
  }

  getUserCertifications(): UserCertificationCollection {
    return listOf(UserCertificationCollection, this.attributes.certifications)
  }

  /** @public */
  findUserCertificationByName(name: string) {
    return this.getUserCertifications().find(
      (held) => held.getCertificationName()?.toLowerCase() === name.toLowerCase(),
    )
  }

  /** @public */
  findUserCertificationByCertificationId(id: number | string) {
    return this.getUserCertifications().find((held) => sameId(held.getCertificationId(), id))
  }

  /** @public */
  addUserCertification(holding: UserCertification) {
    this.#changeCertifications((list) => list.addWithCertificationDuplicateCheck(holding))
  }

  /** @public */
  removeUserCertification(holding: UserCertification) {
    this.#changeCertifications((list) => list.removeByCertificationName(holding))
  }

  #changeCertifications(change: (list: UserCertificationCollection) => void) {
    this.set(
      'certifications',
      changeListOf(UserCertificationCollection, this.attributes.certifications, change),
    )
  }

  getCollectionBasedOnId(name: string): SpecialityCollection | undefined {
    return name === 'specialties' ? listOf(SpecialityCollection, this.attributes.specialties) : undefined
  }

  /** Adds a speciality unless one with the same name exists. @public */
  addItem(speciality: SpecialityRecord, name: 'specialties'): boolean {
    const held = this.get(name) ?? []
    if (held.some((one) => one.name === speciality.name)) return false
    this.set(name, [...held, speciality])
    return true
  }

  removeItem(speciality: Pick<SpecialityRecord, 'name'>, name: 'specialties') {
    const held = this.get(name) ?? []
    const same = held.find((one) => speciality.name && one.name === speciality.name)
    if (same)
      this.set(
        name,
        held.filter((one) => one !== same),
      )
  }
}
