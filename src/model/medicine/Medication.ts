import { ApiUrls } from '../../common/ApiUrls'
import { validateNotNullOrEmpty } from '../../common/validators'
import { Collection } from '../Collection'
import { listOf } from '../listOf'
import { Model } from '../Model'
import { IngredientCollection } from './Ingredient'
import type { MedicationRecord } from './MedicineRecord'

/** An entry of the medicine register: the current one or, with the option `version`, an earlier version. */
export class Medication extends Model<MedicationRecord> {
  protected override defaults(): Partial<MedicationRecord> {
    return { id: null, text: { div: '' }, strength: '', ingredient: [], status: 'ACTIVE' }
  }

  protected override urlRoot() {
    return ApiUrls.API_V1_MEDICATION
  }

  override url() {
    const { version } = this.options
    return version ? `${super.url()}/_history/${version}` : super.url()
  }

  override parse(answer: MedicationRecord | { result: MedicationRecord }) {
    return 'result' in answer ? answer.result : answer
  }

  override getValidators() {
    return { 'text.div': validateNotNullOrEmpty }
  }

  getName() {
    return this.get('text.div')
  }

  getStrength() {
    return this.get('strength') ?? ''
  }

  getFormId() {
    return this.get('form')
  }

  getStatus() {
    return this.get('status')
  }

  getVersion() {
    return this.get('meta.versionId')
  }

  getIngredients(): IngredientCollection {
    return listOf(IngredientCollection, this.attributes.ingredient)
  }
}

/** The whole register, sorted by name. */
export class MedicationCollection extends Collection<Medication> {
  protected make(values: Partial<MedicationRecord>) {
    return new Medication(values)
  }

  override url() {
    return ApiUrls.API_V1_MEDICATION
  }

  override parse(answer: { results?: MedicationRecord[] } | null) {
    return answer?.results ?? []
  }

  override comparator(entry: Medication) {
    return entry.getName()
  }
}
