import { ActionIcon, Button, Title, Tooltip } from '@mantine/core'
import { IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { getDateString, getDayAfter } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import type { Service } from '../../../model/service/Service'
import type { ServiceCollection } from '../../../model/service/ServiceCollection'
import { VisitClientCollection } from '../../../model/visit/VisitClientCollection'
import { DateField } from '../../../ui/dates'
import { Empty, Loadable } from '../../../ui/Loadable'
import { PrintHead } from '../../../ui/PrintHead'
import { DropDownPicker } from '../../../ui/select'
import { useFresh } from '../../../ui/useFresh'
import { useShared } from '../../../ui/useShared'
import { ServiceIcon } from '../../day'
import { getHistoryDays, getHistoryRange } from './historyRange'
import classes from './history.module.css'
import { HistoryTable } from './HistoryTable'
import { MeasurementCharts } from './MeasurementCharts'

interface ClientServiceHistoryProps {
  client: Client
  /** From the address: two times and a service. */
  startDate?: string
  endDate?: string
  serviceId?: string
}

/** What was recorded for one service on the client's visits. */
export const ClientServiceHistory = observer(function ClientServiceHistory(props: ClientServiceHistoryProps) {
  const catalogue = useShared('serviceCollection')
  return (
    <Loadable
      of={catalogue}
      failure={t('clients.history.fetch failed')}
      isEmpty={([services]) => !services.length}
      empty={<NoValues />}
    >
      {([services]) => <History {...props} services={services} />}
    </Loadable>
  )
})

const NoValues = observer(function NoValues() {
  return <Empty>{t('visits.no service values')}</Empty>
})

const History = observer(function History({
  client,
  services,
  serviceId,
  ...asked
}: ClientServiceHistoryProps & { services: ServiceCollection }) {
  const [days, setDays] = useState(() => getHistoryDays(asked))
  const { start, end } = getHistoryRange(days)
  const [chosen, choose] = useState<number | string | null | undefined>(serviceId)
  const table = useRef<HTMLDivElement>(null)
  const service = services.get(chosen) ?? services.at(0)!

  const question = `${client.id}/services/${start.getTime()}/${end.getTime()}/${service.id}`
  useEffect(() => void vl.router?.navigateTab(`people/clients/${question}`, { replace: true }), [question])
  const visits = useFresh(question, () =>
    new VisitClientCollection([], {
      clientId: client.id!,
      startTime: start,
      endTime: end,
      serviceId: service.id,
      includeServiceValues: true,
      orderByPlanned: true,
    }).fetch(),
  )

  return (
    <div className="printBroad">
      <PrintHead
        client={client}
        title={`${service.getLocalizedName()}, ${getDateString(start)} – ${getDateString(getDayAfter(end, -1))}`}
      />
      <div className={`${classes.tools} doNotPrint`}>
        <DropDownPicker
          aria-label={t('services.service')}
          w={240}
          collection={services}
          optionFormatter={(one) => one.getLocalizedName() ?? ''}
          drawItem={(one) => <ServiceOption service={one} />}
          value={service.id}
          onChange={choose}
        />
        <DateField
          aria-label={t('interruptions.start time')}
          w={170}
          showDate
          endDate={days.last}
          value={days.first}
          onChange={(first) => first && setDays({ ...days, first })}
        />
        –
        <DateField
          aria-label={t('interruptions.end time')}
          w={170}
          showDate
          startDate={days.first}
          value={days.last}
          onChange={(last) => last && setDays({ ...days, last })}
        />
        <Tooltip label={t('functions.print')}>
          <ActionIcon ml="auto" aria-label={t('functions.print')} onClick={() => window.print()}>
            <IconPrinter />
          </ActionIcon>
        </Tooltip>
      </div>
      <Loadable
        of={visits}
        failure={t('clients.history.fetch failed')}
        isEmpty={(list) => !list.length}
        empty={<NoValues />}
      >
        {(list) => (
          <>
            <MeasurementCharts visits={list} {...{ service, start, end }} />
            <Title order={2} size="h3" className={classes.printTitle}>
              {t('clients.latest measurements')}
            </Title>
            <div className={`${classes.tools} doNotPrint`}>
              <Button variant="default" size="xs" onClick={() => selectAll(table.current!)}>
                {t('clients.report.select all')}
              </Button>
            </div>
            <HistoryTable key={question} ref={table} visits={list} service={service} />
          </>
        )}
      </Loadable>
    </div>
  )
})

const ServiceOption = observer(function ServiceOption({ service }: { service: Service | undefined }) {
  return (
    <span className={classes.option}>
      <ServiceIcon service={service} /> {service?.getLocalizedName()}
    </span>
  )
})

/** Selects everything, so that it can be copied into a letter or a table. */
const selectAll = (element: HTMLElement) => getSelection()?.selectAllChildren(element)
