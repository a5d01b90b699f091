import { Button } from '@mantine/core'
import { IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, type ReactNode } from 'react'
import { getDateString, onCompanyClock } from '../../common/dates'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { CareplanPrint } from '../../model/careplan/CareplanPrint'
import { getPriority } from '../../model/careplan/CareplanRow'
import { addressLine } from '../../model/address/addressLine'
import { Client } from '../../model/client/Client'
import { Loadable } from '../../ui/Loadable'
import { SheetFoot } from '../../ui/SheetFoot'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import classes from './CareplanPrintView.module.css'
import { getPriorityName, PriorityDot } from './priorities'

declare module '../../common/screenProps' {
  interface ScreenProps {
    /** A client's current plan, or an archived one. */
    careplanPrint: { carePlanId: string; autoPrint: boolean }
  }
}

/** A care plan for paper. It prints itself once it has loaded, unless the address says otherwise. */
const CareplanPrintView = observer(function CareplanPrintView({
  carePlanId,
  autoPrint,
}: ScreenProps['careplanPrint']) {
  const loaded = useLoaded(carePlanId, async () => {
    const plan = await new CareplanPrint({}, { carePlanId }).fetch()
    const client = await new Client({ id: plan.get('client') }).fetch()
    return { plan, client }
  })
  const lists = useShared('serviceCollection', 'userCollection')
  return (
    <div className={classes.page}>
      <Loadable of={loaded} failure={t('clients.careplan.fetch failed')}>
        {({ plan, client }) => (
          <Loadable of={lists} failure={t('clients.careplan.fetch failed')}>
            {([services, users]) => {
              const reviewer = users.get(plan.get('reviewUser'))?.getFullName()
              return (
                <PrintedPlan
                  plan={plan}
                  client={client}
                  reviewer={reviewer}
                  autoPrint={autoPrint}
                  serviceNames={(ids) =>
                    services
                      .filter(({ id }) => ids.includes(id!))
                      .map((service) => service.getLocalizedName())
                      .join(', ')
                  }
                />
              )
            }}
          </Loadable>
        )}
      </Loadable>
    </div>
  )
})

interface PrintedPlanProps {
  plan: CareplanPrint
  client: Client
  reviewer: string | undefined
  autoPrint: boolean
  serviceNames: (ids: number[]) => string
}

const PrintedPlan = observer(function PrintedPlan({
  plan,
  client,
  reviewer,
  autoPrint,
  serviceNames,
}: PrintedPlanProps) {
  useEffect(() => {
    if (autoPrint) window.print()
  }, [autoPrint])
  const { createdTimestamp, reviewDate, review, locked, needsReviewDate } = plan.attributes
  const dateOfBirth = client.get('dateOfBirth')
  const born = dateOfBirth ? getDateString(dateOfBirth) : null
  return (
    <>
      <SheetFoot of={[client.getFullName(), born, t('clients.tabs.careplan')]} />
      <div className={`${classes.tools} doNotPrint`}>
        <Button leftSection={<IconPrinter size={18} />} onClick={() => window.print()}>
          {t('clients.careplan.print.print report')}
        </Button>
      </div>
      <header>
        <div>{vl.settings().get('customerName')}</div>
        <h1>
          {t('clients.careplan.print.care plan for')} {client.getFullName()}
        </h1>
        {createdTimestamp && (
          <div>
            {t('clients.careplan.print.last updated')} {getDateString(createdTimestamp)}
          </div>
        )}
      </header>
      <h2>{t('clients.careplan.print.personal info')}</h2>
      <dl className={classes.facts}>
        <Fact label={t('clients.date of birth')}>{born}</Fact>
        <Fact label={t('clients.health care id')}>{client.get('healthCareId')}</Fact>
        <Fact label={t('form.addressRoad')}>{addressLine(client.get('clientAddress'))}</Fact>
        <Fact label={t('form.phone')}>{client.get('phone')}</Fact>
      </dl>
      {reviewDate && (
        <dl className={classes.facts}>
          <Fact label={t('clients.careplan.print.review date')}>{getDateString(reviewDate)}</Fact>
          <Fact label={t('clients.careplan.print.review by')}>{reviewer}</Fact>
          <Fact label={t('clients.careplan.print.review')}>{review}</Fact>
        </dl>
      )}
      {!reviewDate && locked && needsReviewDate && (
        <dl className={classes.facts}>
          <Fact label={t('clients.careplan.review due')}>
            {getDateString(onCompanyClock(needsReviewDate))}
          </Fact>
        </dl>
      )}
      {plan.getRows().map((row) => {
        const priority = getPriority(row.getStatus())
        return (
          <section key={row.id} className={classes.row}>
            <h3>
              <span>{row.get('category')}</span>
              {priority !== null && (
                <span>
                  <PriorityDot priority={priority} /> {getPriorityName(priority)}
                </span>
              )}
            </h3>
            <dl className={classes.columns}>
              <Fact label={t('clients.careplan.titles.need')}>{row.get('need')}</Fact>
              <Fact label={t('clients.careplan.titles.goal')}>{row.get('goal')}</Fact>
              <Fact label={t('clients.careplan.titles.interventions')}>{row.get('interventions')}</Fact>
              <Fact label={t('clients.careplan.titles.services')}>
                {serviceNames(row.get('services') ?? [])}
              </Fact>
            </dl>
          </section>
        )
      })}
    </>
  )
})

const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>{children || '-'}</dd>
  </div>
)

export default CareplanPrintView
