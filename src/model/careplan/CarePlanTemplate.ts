import { ApiUrls } from '../../common/ApiUrls'
import { t } from '../../common/texts'
import { Model, type Invalid, type Operation, type SyncOptions } from '../Model'
import type { CareplanTemplateRecord } from './CareplanRecord'
import { getDuplicateMessages, withChangedRows } from './CareplanRow'

type Answer = CareplanTemplateRecord | { carePlanTemplate: CareplanTemplateRecord } | null

/** The categories from which clients' plans are made. If it has no id after loading, there is no template yet. */
export class CarePlanTemplate extends Model<CareplanTemplateRecord> {
  protected override defaults(): CareplanTemplateRecord {
    return { id: null, createdUser: null, createdTimestamp: null, rows: [] }
  }

  protected override urlRoot() {
    return ApiUrls.CARE_PLAN.TEMPLATE
  }

  protected override address(operation: Operation) {
    return operation === 'read' ? this.urlRoot() : this.url()
  }

  protected override written(options: SyncOptions) {
    return withChangedRows(super.written(options), options)
  }

  /** If an organisation has no template, the back end returns an empty body. */
  protected override sync(operation: Operation, options: SyncOptions) {
    return super.sync(
      operation,
      options,
      operation === 'read' ? { mayBeEmpty: true } : { json: { carePlanTemplate: this.written(options) } },
    )
  }

  override parse(answer: Answer) {
    return answer && 'carePlanTemplate' in answer ? answer.carePlanTemplate : (answer ?? {})
  }

  /** Each category needs a unique name. */
  override validate(): Invalid | undefined {
    const { rows } = this.attributes
    const messages = getDuplicateMessages(rows)
    rows.forEach(({ category, isDeleted }, place) => {
      if (!category?.trim() && !isDeleted)
        messages[`rows.${place}.category`] = t('clients.careplan.name category')
    })
    return Object.keys(messages).length ? { isValid: false, messages } : undefined
  }

  getRows() {
    return this.get('rows')
  }
}
