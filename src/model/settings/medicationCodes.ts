import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import { localizedName } from '../../common/localizedName'
import { storage } from '../../common/storage'
import { vl } from '../../common/vl'
import { Collection, type Values } from '../Collection'
import { Model, type SyncOptions } from '../Model'
import type { MedicationFormRecord, ReasonCodeRecord } from './SettingsRecord'

/** A short list that the phone stores, so that it is available right after a restart, even without network. */
abstract class KeptCollection<M extends Model<any>> extends Collection<M> {
  protected override setUp() {
    const kept = vl.phoneApp && storage.read<{ entries: Values<M>[]; fetchTime: number }>(this.url())?.value
    if (!kept) return
    this.add(kept.entries, { fromBackend: true })
    this.fetchTime = kept.fetchTime
  }

  override async fetch(options?: SyncOptions & { reset?: boolean }) {
    await super.fetch(options)
    if (vl.phoneApp) {
      const value = { entries: this.toJSON(), fetchTime: now() }
      const rules = { resetOnLogout: false, resetOnUserChange: false, resetOnRefresh: true }
      storage.write({ id: this.url(), value, ...rules })
    }
    return this
  }
}

/** A reason why a medicine was not given. */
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

export class MedicationAdministrationCodesCollection extends KeptCollection<MedicationAdministrationCode> {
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

export class MedicationFormCollection extends KeptCollection<MedicationForm> {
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
