import { ApiUrls } from '../../common/ApiUrls'
import { localizedName } from '../../common/localizedName'
import { Collection } from '../Collection'
import { Model } from '../Model'
import type { MedicationFormRecord, ReasonCodeRecord } from './SettingsRecord'

/** A reason for which a medicine was not given. */
export class MedicationAdministrationCode extends Model<ReasonCodeRecord> {
  protected override defaults(): Partial<ReasonCodeRecord> {
    return { description: '', createdAt: '', deletedAt: null }
  }

  protected override urlRoot() {
    return ApiUrls.API_V1_MEDICATION_ADMINISTRATION_CODES
  }

  getCode() {
    return this.get('code')
  }

  getDescription() {
    return this.get('description')
  }
}

export class MedicationAdministrationCodesCollection extends Collection<MedicationAdministrationCode> {
  protected make(values: Partial<ReasonCodeRecord>) {
    return new MedicationAdministrationCode(values)
  }

  override url() {
    return ApiUrls.API_V1_MEDICATION_ADMINISTRATION_CODES
  }

  override parse(answer: ReasonCodeRecord[] | null) {
    return answer ?? []
  }
}

/** A dosage form of the medicine register: tablet, drops ... */
export class MedicationForm extends Model<MedicationFormRecord> {
  protected override defaults(): Partial<MedicationFormRecord> {
    return { form: '', translations: {} }
  }

  getName() {
    return this.get('form')
  }

  getLocalizedName() {
    const { 'fi-FI': finnish, 'en-US': english } = this.get('translations')
    return localizedName(finnish?.value, english?.value) ?? ''
  }
}

export class MedicationFormCollection extends Collection<MedicationForm> {
  protected make(values: Partial<MedicationFormRecord>) {
    return new MedicationForm(values)
  }

  override url() {
    return ApiUrls.API_V1_MEDICATION_FORM
  }

  override parse(answer: { results?: MedicationFormRecord[] } | null) {
    return answer?.results ?? []
  }

  override comparator(form: MedicationForm) {
    return form.getLocalizedName()
  }
}
