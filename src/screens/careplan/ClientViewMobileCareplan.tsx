import { UnstyledButton } from '@mantine/core'
import { IconChevronRight, IconChevronUp } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import { Careplan } from '../../model/careplan/Careplan'
import { getPriority, type CareplanRow } from '../../model/careplan/CareplanRow'
import type { Client } from '../../model/client/Client'
import { Empty, Loadable } from '../../ui/Loadable'
import { useFresh } from '../../ui/useFresh'
import { getPriorityName, PriorityDot } from './priorities'
import classes from './mobileCareplan.module.css'

/** The client's care plan, read-only for carers. */
export const ClientViewMobileCareplan = observer(function ClientViewMobileCareplan({
  client,
}: {
  client: Client
}) {
  const clientId = client.id!
  const plan = useFresh(clientId, () => new Careplan({ client: clientId }).fetch())
  useEffect(() => void vl.router?.navigateTab(`people/clients/${clientId}/mobile/careplan`), [clientId])
  const isThere = !!plan.data
  useEffect(() => {
    if (isThere) AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_CARE_PLAN_INFORMATION)
  }, [isThere, clientId])
  return (
    <div className={classes.plan}>
      <Loadable of={plan} failure={t('clients.careplan.fetch failed')}>
        {(found) => {
          if (found.isNew()) return <Empty>{t('clients.careplan.no careplan')}</Empty>
          const rows = found.getRows()
          if (!rows.length) return <Empty>{t('clients.careplan.no active rows')}</Empty>
          return rows.map((row) => <CareplanRowCompactView key={row.id} row={row} />)
        }}
      </Loadable>
    </div>
  )
})

const fields = ['need', 'goal', 'interventions'] as const

const CareplanRowCompactView = observer(function CareplanRowCompactView({ row }: { row: CareplanRow }) {
  const [isOpen, setOpen] = useState(false)
  const priority = getPriority(row.getStatus()) ?? 0
  const filled = fields.filter((field) => row.get(field))
  return (
    <section className={classes.row}>
      <UnstyledButton className={classes.head} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <span>
          <strong>{row.get('category')}</strong>
          <span className={classes.priority}>
            <PriorityDot priority={priority} /> {getPriorityName(priority)}
          </span>
        </span>
        {isOpen ? <IconChevronUp /> : <IconChevronRight />}
      </UnstyledButton>
      {isOpen && (
        <div className={classes.body}>
          {filled.map((field) => (
            <p key={field}>
              <span className={classes.label}>{t(`clients.careplan.titles.${field}`)}:</span> {row.get(field)}
            </p>
          ))}
          {!filled.length && <p>{t('clients.careplan.empty careplan row')}</p>}
        </div>
      )}
    </section>
  )
})
