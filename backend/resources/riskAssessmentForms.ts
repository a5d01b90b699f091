import type { RiskAssessmentForm } from '../../src/model/client/RiskAssessmentForm'
import type { Backend } from '../backend'
import { staff } from '../roles'
import type { Store } from '../store'
import { idFrom } from '../wire'

export type StoredRiskAssessmentForm = RiskAssessmentForm & { id: number; clientId: number; state: string }

export const riskAssessmentFormTable = (store: Store) =>
  store.table<StoredRiskAssessmentForm>('risk_assessment_forms', { clientId: (form) => form.clientId })

/** The completed risk forms that carers read on the phone. They are filled in elsewhere. */
export function riskAssessmentForms({ route, store, clients }: Backend) {
  const forms = riskAssessmentFormTable(store)

  route('GET', 'mobile-api/risk-assessment/v2/client/:clientId', staff, ({ params, query }) =>
    forms
      .where('clientId = ?', clients.known(idFrom(params.clientId)).id)
      .filter(({ state }) => !query.state || state === query.state),
  )
}
