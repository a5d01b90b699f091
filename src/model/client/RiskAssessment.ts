import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import { fromCompanyClock, getDateFromModelDateString, onCompanyClock } from '../../common/dates'
import { t } from '../../common/texts'
import { Model, type Invalid, type Operation, type SyncOptions } from '../Model'

/** A type of risk in the organisation's list. Deleted types stay in the assessments that use them. */
export interface RiskTypeRecord {
  _id: string
  name: string
  deletedAt?: string | number | null
}

/** One risk of a client. A new risk is identified by its `uuid` until it is saved and has an `id`. */
export interface AssessedRiskRecord {
  id?: string
  uuid?: string
  riskTypeId: string | null
  /** The type as the back end has stored it. */
  riskType?: RiskTypeRecord | null
  toOther: string
  comment: string
}

export interface RiskAssessmentRecord {
  id: string | null
  risks: AssessedRiskRecord[]
  /** The user who completed the assessment. */
  createdBy: number | string | null
  /** Days, as instants in ISO format. */
  completed: string | null
  review: string | null
}

/** The day in the organisation's time zone, for an instant in ISO format. */
export const getAssessmentDay = (moment: string) => onCompanyClock(Date.parse(moment))

/** The reverse, for a day such as "2024-03-05". */
export const getAssessmentMoment = (day: string) =>
  new Date(fromCompanyClock(getDateFromModelDateString(day)!)).toISOString()

type Sent<T> = Omit<T, 'id'> & { _id?: string }
export type SentAssessment = Sent<Omit<RiskAssessmentRecord, 'risks'>> & { risks: Sent<AssessedRiskRecord>[] }

const withId = <T extends { _id?: string }>({ _id, ...record }: T) => (_id ? { ...record, id: _id } : record)
const withoutId = <T extends { id?: string | null }>({ id, ...record }: T) =>
  id ? { ...record, _id: id } : record

/** A row that the user has added. Its `uuid` only tells it apart from other new ones. */
export function newRisk(): AssessedRiskRecord {
  const random = [...crypto.getRandomValues(new Uint8Array(8))]
  const seconds = Math.floor(now() / 1000).toString(16)
  const uuid = seconds + random.map((byte) => byte.toString(16).padStart(2, '0')).join('')
  return { riskTypeId: null, toOther: '', comment: '', uuid }
}

/** The path of a risk in the assessment's form. */
export const getRiskPath = ({ id, uuid }: AssessedRiskRecord) => `risks.#${id ?? uuid}`

/** A client's risks, and who assessed them. Each client has one assessment. */
export class RiskAssessment extends Model<RiskAssessmentRecord> {
  protected override defaults(): Partial<RiskAssessmentRecord> {
    return { id: null, risks: [], createdBy: null, completed: null, review: null }
  }

  protected override address(operation: Operation) {
    const root = `${ApiUrls.MANAGER_API_CLIENTS}/${Number(this.options.clientId)}/risk-assessments`
    return operation === 'read' ? root : `${root}/${encodeURIComponent(this.get('id')!)}`
  }

  protected override sync(operation: Operation, options: SyncOptions) {
    if (operation === 'read') return super.sync(operation, options)
    const { risks, ...record } = withoutId(this.written(options))
    return super.sync(operation, options, {
      method: 'PATCH',
      json: { ...record, risks: risks?.map(withoutId) },
    })
  }

  /** The back end returns a list with one assessment. Without it, nothing could be saved. */
  override parse(answer: unknown): Partial<RiskAssessmentRecord> {
    const record = [answer].flat()[0] as SentAssessment | undefined
    if (!record?._id) throw new TypeError('The answer holds no risk assessment')
    const { createdBy, completed, review, risks } = record
    return {
      ...withId(record),
      createdBy: createdBy || null,
      completed: completed || null,
      review: review || null,
      risks: (risks ?? []).map(withId),
    }
  }

  override validate(): Invalid | undefined {
    const risks = this.get('risks')
    if (!risks.length) return { isValid: false, messages: { risks: t('clients.risk assessment.no rows') } }
    const unnamed = risks.filter((risk) => !risk.riskTypeId)
    if (!unnamed.length) return undefined
    const message = t('clients.risk assessment.select all risks')
    return {
      isValid: false,
      messages: Object.fromEntries(unnamed.map((risk) => [`${getRiskPath(risk)}.riskTypeId`, message])),
    }
  }
}
