import { ActionIcon, Anchor, Tooltip } from '@mantine/core'
import { IconArchive, IconNotes, IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getModelDateString } from '../../common/dates'
import { t } from '../../common/texts'
import { CareplanHistoryRowCollection } from '../../model/careplan/CareplanHistoryRow'
import { Empty, Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import classes from './careplan.module.css'
import { useReloadAfterChange } from './planChanges'

/** The client's reviewed plans, the latest first. Each opens in its printed form. */
export const ClientCarePlanHistoryView = observer(function ClientCarePlanHistoryView({
  clientId,
}: {
  clientId: number
}) {
  const plans = useLoaded(clientId, () => new CareplanHistoryRowCollection([], { clientId }).fetch())
  useReloadAfterChange(clientId, plans)
  const printLabel = t('clients.careplan.print.print report')
  return (
    <section className={classes.history}>
      <h2>{t('clients.careplan.history')}</h2>
      <Loadable
        of={plans}
        failure={t('clients.careplan.history fetch failed')}
        isEmpty={(list) => !list.length}
        empty={<Empty>{t('clients.careplan.no history')}</Empty>}
      >
        {(list) =>
          list.map((plan) => (
            <div key={plan.id} className={classes.archived}>
              <IconArchive size={18} />
              <Anchor fz="sm" href={`#print/careplan/${plan.id}/false`} target="_blank">
                {t('clients.tabs.careplan')} {getModelDateString(plan.getReviewDate())}
                {plan.get('review') && (
                  <Tooltip label={t('clients.careplan.review notes')}>
                    <IconNotes size={18} aria-label={t('clients.careplan.review notes')} />
                  </Tooltip>
                )}
              </Anchor>
              <Tooltip label={printLabel}>
                <ActionIcon
                  component="a"
                  href={`#print/careplan/${plan.id}`}
                  target="_blank"
                  aria-label={printLabel}
                >
                  <IconPrinter />
                </ActionIcon>
              </Tooltip>
            </div>
          ))
        }
      </Loadable>
    </section>
  )
})
