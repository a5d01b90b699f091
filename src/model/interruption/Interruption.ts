import { now } from '../../common/clock'
import { getDateStart } from '../../common/dates'
import { t } from '../../common/texts'
import { tryValidateModelDateTime, validateModelDateTime } from '../../common/validators'
import { Model, type ChangeOptions, type Invalid } from '../Model'
import type { InterruptionRecord } from './InterruptionRecord'

/** The client or carer whose absence it is. The address of the absence is below theirs. */
export interface InterruptionOwner extends ChangeOptions {
  clientId?: number | null
  nurseId?: number | null
}

export function ownerUrl({ clientId, nurseId }: InterruptionOwner) {
  if (clientId != null) return `clients/${clientId}/interruptions`
  if (nurseId != null) return `nurses/${nurseId}/interruptions`
  throw new Error('An absence without its client or carer has no address')
}

/** An absence: a time when a client isn't visited, or a carer makes no visits. */
export class Interruption extends Model<InterruptionRecord> {
  declare options: InterruptionOwner

  protected override defaults(): Partial<InterruptionRecord> {
    return { id: null, description: '', startTime: getDateStart(now()).getTime(), endTime: null }
  }

  protected override urlRoot() {
    return ownerUrl(this.options)
  }

  getStartTime() {
    return this.get('startTime')
  }

  /** The first moment after the absence; null until further notice. */
  getEndTime() {
    return this.get('endTime')
  }

  getDescription() {
    return this.get('description')
  }

  /** The id of the client or carer, if the back end has sent it. */
  getUser() {
    return this.get('client') ?? this.get('nurseId')
  }

  override getValidators() {
    return { startTime: validateModelDateTime, endTime: tryValidateModelDateTime }
  }

  override validate(): Invalid | undefined {
    const invalid = super.validate()
    const { startTime, endTime } = this.attributes
    if (invalid || endTime == null || startTime! < endTime) return invalid
    return {
      isValid: false,
      messages: { endTime: t('clients.serviceInformation.service end after start') },
    }
  }

  /** Some back ends only return the id of a new absence. */
  override parse(answer: unknown): Partial<InterruptionRecord> {
    return typeof answer === 'number' ? { id: answer } : super.parse(answer)
  }
}
