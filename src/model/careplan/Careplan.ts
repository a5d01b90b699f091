import { request } from '../../common/http'
import { t } from '../../common/texts'
import { Model, type Invalid, type Operation, type SyncOptions } from '../Model'
import type { CareplanRecord } from './CareplanRecord'
import { CareplanRowCollection, getDuplicateMessages, lacksPriority, withChangedRows } from './CareplanRow'

const root = 'api/v1/careplan'

/** A client's care plan. If it has no id after loading, there is no plan yet. */
export class Careplan extends Model<CareplanRecord> {
  protected override defaults(): CareplanRecord {
    return { id: null, review: null, needsReviewDate: null, locked: false, client: null, rows: [] }
  }

  protected override urlRoot() {
    return `${root}/careplanForClient/${this.getClient()}`
  }

  protected override address(operation: Operation, { isLock }: SyncOptions) {
    if (operation === 'read') return this.urlRoot()
    if (isLock) return `${root}/lock/${this.id ?? ''}`
    return this.isNew() ? this.urlRoot() : `${root}/${this.id}`
  }

  protected override written(options: SyncOptions) {
    return withChangedRows(super.written(options), options)
  }

  /** If a client has no plan, the back end returns an empty body. */
  protected override sync(operation: Operation, options: SyncOptions) {
    return super.sync(operation, options, { mayBeEmpty: operation === 'read' })
  }

  /** Each category needs a priority and may only occur once. */
  override validate(): Invalid | undefined {
    const { rows } = this.attributes
    const messages = getDuplicateMessages(rows)
    rows.forEach((row, place) => {
      if (lacksPriority(row)) messages[`rows.${place}.status`] = t('clients.careplan.status.label')
    })
    return Object.keys(messages).length ? { isValid: false, messages } : undefined
  }

  getClient() {
    return this.get('client')
  }

  getNeedsReviewDate() {
    return this.get('needsReviewDate')
  }

  /** Sorted by category. */
  getRows() {
    return new CareplanRowCollection(this.get('rows').filter(({ isDeleted }) => !isDeleted))
  }

  /** Saves the plan and locks it, until somebody reviews it. */
  lock(options: SyncOptions = {}) {
    return this.save(null, { ...options, isLock: true })
  }

  /** Unlocks the plan. Its current version goes into the history with these notes. */
  async review(notes: string) {
    const json = { ...this.toJSON(), review: notes }
    const { data } = await request<CareplanRecord>(`${root}/review/${this.id}`, { method: 'PUT', json })
    return this.set(data, { fromBackend: true })
  }
}
