import { Anchor } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import { Careplan } from '../../model/careplan/Careplan'
import { useFresh } from '../../ui/useFresh'
import type { Loaded } from '../../ui/useLoaded'
import { useReloadAfterChange } from './planChanges'

export function useCareplan(clientId: number) {
  const plan = useFresh(clientId, () => new Careplan({ client: clientId }).fetch())
  useReloadAfterChange(clientId, plan)
  return plan
}

/** The categories and needs of a client's plan, a line for each, for the client's summary card. */
export const CompactCareplan = observer(function CompactCareplan({ plan }: { plan: Loaded<Careplan> }) {
  if (plan.error !== undefined)
    return (
      <>
        <strong>{t('clients.careplan.summary fetch fail')}</strong>{' '}
        <Anchor component="button" onClick={plan.reload}>
          {t('functions.retry')}
        </Anchor>
      </>
    )
  if (!plan.data) return null
  if (plan.data.isNew()) return <strong>{t('clients.careplan.no careplan')}</strong>
  const rows = plan.data.getRows()
  if (!rows.length) return '-'
  return rows.map((row) => (
    <div key={row.id}>
      <strong>{row.get('category')}</strong>
      {row.get('need') && ` (${row.get('need')})`}
    </div>
  ))
})
