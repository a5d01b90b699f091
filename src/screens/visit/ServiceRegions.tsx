import { observer } from 'mobx-react-lite'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Service } from '../../model/service/Service'
import { EVisitStatusNotStarted } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { getServices } from '../../offline/ServiceFactory'
import { Loadable, Spinner } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { ServiceRow } from './ServiceRow'
import { getSpecialServiceId, isReadOnly } from './visitRules'

/** The services of a visit in the order of the catalogue, and last the organisation's special service. */
export const ServiceRegions = observer(function ServiceRegions({
  visit,
  client,
}: {
  visit: Visit
  client: Client | null
}) {
  const catalogue = useLoaded('services', getServices)
  const specialId = getSpecialServiceId()
  const rows = (services: Service[]) =>
    services.map((service) => (
      <ServiceRow key={service.id} {...{ service, visit, client }} isReadOnly={isReadOnly(visit)} />
    ))
  return (
    <Loadable
      of={catalogue}
      loading={
        <div className="standIn">
          <Spinner />
        </div>
      }
    >
      {(services) => (
        <>
          {!visit.isCancelled() &&
            rows(services.filter(({ id }) => id !== specialId && visit.hasService(id!)))}
          {visit.getStatus(vl.user.id) !== EVisitStatusNotStarted &&
            rows(services.filter(({ id }) => id === specialId))}
        </>
      )}
    </Loadable>
  )
})
