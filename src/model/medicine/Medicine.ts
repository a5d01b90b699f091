import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import { getDayAsUTC, getDayFromUTC, getModelDateString } from '../../common/dates'
import { validateNotNullOrEmpty } from '../../common/validators'
import { Collection, type SortKey } from '../Collection'
import { Model, type ChangeOptions, type Operation, type SyncOptions } from '../Model'
import { isEnded, isInUse } from './isInUse'
import type { MedicineRecord } from './MedicineRecord'

/** "2024-03-05", for a day given as its midnight in UTC. */
export const getDayText = (midnight: number | null) =>
  midnight === null ? null : getModelDateString(getDayFromUTC(midnight))

/** One line of a client's medication list. */
export class Medicine extends Model<MedicineRecord> {
  protected override defaults(): Partial<MedicineRecord> {
    return {
      id: null,
      name: null,
      strength: '',
      started: null,
      ended: null,
      nextCheck: null,
      optional: null,
      separateInstructions: null,
      dosageInstructions: null,
      additionalInfo: '',
      morning: null,
      am: null,
      pm: null,
      evening: null,
      night: null,
      medicationId: null,
      medicationVersionId: null,
      files: [],
    }
  }

  protected override urlRoot() {
    return ApiUrls.API_V1_MEDICINES
  }

  override getValidators() {
    return { name: validateNotNullOrEmpty }
  }

  protected override sync(operation: Operation, options: SyncOptions) {
    if (operation !== 'create' && operation !== 'update') return super.sync(operation, options)
    const sent = this.written(options)
    const days = (['started', 'ended'] as const)
      .filter((name) => name in sent)
      .map((name) => [name, getDayText(this.get(name))])
    return super.sync(operation, options, { json: { ...sent, ...Object.fromEntries(days) } })
  }

  getName() {
    return this.get('name')
  }

  getStrength() {
    return this.get('strength')
  }

  getStarted() {
    return this.get('started')
  }

  /** @public */
  getEnded() {
    return this.get('ended')
  }

  /** Whether the last day is over. */
  isEnded() {
    return isEnded(this.attributes, getDayAsUTC(now()))
  }

  /** Whether today is one of its days. */
  isInUse() {
    return isInUse(this.attributes, getDayAsUTC(now()))
  }

  isOptional() {
    return !!this.get('optional')
  }

  getMedicationId() {
    return this.get('medicationId')
  }

  getMedicationVersionId() {
    return this.get('medicationVersionId')
  }
}

/** The medicines of one client, sorted by name. */
export class MedicineCollection extends Collection<Medicine> {
  declare options: ChangeOptions & { clientId: number }

  constructor({ clientId }: { clientId: number }) {
    super([], { clientId })
  }

  protected make(values: Partial<MedicineRecord>) {
    return new Medicine(values)
  }

  override url() {
    return `${ApiUrls.API_V1_MEDICINES}/medicinesForClient/${this.options.clientId}`
  }

  override comparator(medicine: Medicine): SortKey {
    return medicine.getName()
  }
}
