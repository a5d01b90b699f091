import type {
  AssessedRiskRecord,
  RiskAssessmentRecord,
  SentAssessment,
} from '../../src/model/client/RiskAssessment'
import type { Backend, Call } from '../backend'
import { asText } from '../fields'
import { illegal, unknown } from '../refusal'
import { office, staff } from '../roles'
import type { Store } from '../store'
import { idFrom, instantFrom, listFrom, recordFrom } from '../wire'
import { riskTypeOnWire, riskTypeTable } from './riskTypes'

type StoredRisk = Omit<AssessedRiskRecord, 'id' | 'riskType'> & { _id: string }
export type StoredAssessment = Omit<RiskAssessmentRecord, 'id' | 'risks'> & {
  id: number
  clientId: number
  risks: StoredRisk[]
}

export const riskAssessmentTable = (store: Store) =>
  store.table<StoredAssessment>('riskAssessments', { clientId: (assessment) => assessment.clientId })

const emptyAssessment = { risks: [], createdBy: null, completed: null, review: null }

/** The risks of each client; part of the manager API. */
export function riskAssessments({ route, store, clients }: Backend) {
  const table = riskAssessmentTable(store)
  const types = riskTypeTable(store)
  const path = 'manager-api/clients/:clientId/risk-assessments'

  /** Risks are sent with their current names. */
  const onWire = ({ id, clientId, risks, ...assessment }: StoredAssessment): SentAssessment => ({
    ...assessment,
    _id: String(id),
    risks: risks.map((risk) => {
      const type = types.get(idFrom(risk.riskTypeId))
      return { ...risk, ...(type && { riskType: riskTypeOnWire(type) }) }
    }),
  })

  /** The app can change a client's assessment, but not create one. */
  function assessmentOf(clientId: number) {
    return table.where('clientId = ?', clientId)[0] ?? table.insert({ ...emptyAssessment, clientId })
  }

  const dateFrom = (value: unknown) => {
    const moment = instantFrom(value)
    return moment === null ? null : new Date(moment).toISOString()
  }

  /** A row that is new in the app is sent without its id even at the next save: the app's `uuid` identifies it. */
  function readRisk(sent: unknown, stored: StoredRisk[]): StoredRisk {
    const { riskType, ...risk } = recordFrom<AssessedRiskRecord & { riskType: unknown }>(sent)
    const { _id } = sent as Partial<StoredRisk>
    const known = stored.find((one) => (_id ? one._id === _id : risk.uuid && one.uuid === risk.uuid))
    const type = types.get(idFrom(risk.riskTypeId))
    if (!type) throw illegal('A risk needs its type')
    return {
      ...risk,
      _id: known?._id ?? String(store.nextId('assessedRisk')),
      riskTypeId: String(type.id),
      toOther: asText(risk.toOther),
      comment: asText(risk.comment),
    }
  }

  route(
    'GET',
    path,
    staff,
    ({ params }) => [onWire(assessmentOf(clients.known(idFrom(params.clientId)).id))],
    { isOneRecord: true },
  )

  const change = ({ params, body }: Call) => {
    const stored = table.get(idFrom(params.id))
    if (!stored || stored.clientId !== idFrom(params.clientId))
      throw unknown(2000, 'The client has no such assessment')
    const sent = { ...stored, ...recordFrom<StoredAssessment>(body) }
    return onWire(
      table.update({
        ...sent,
        id: stored.id,
        clientId: stored.clientId,
        risks: listFrom(sent.risks).map((risk) => readRisk(risk, stored.risks)),
        createdBy: idFrom(sent.createdBy),
        completed: dateFrom(sent.completed),
        review: dateFrom(sent.review),
      }),
    )
  }
  route('PATCH', `${path}/:id`, office, change, { readAt: path })
}
