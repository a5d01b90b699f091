import { observer } from 'mobx-react-lite'
import { getService } from '../../offline/ServiceFactory'
import { Loadable } from '../../ui/Loadable'
import { useLoaded } from '../../ui/useLoaded'
import { ServiceRow, type ServiceRowProps } from './ServiceRow'

/** The row of a service of which only the id is known. One that can't be had says so in its place. */
export const LoadedServiceRow = observer(function LoadedServiceRow({
  serviceId,
  ...row
}: Omit<ServiceRowProps, 'service'> & { serviceId: number }) {
  const service = useLoaded(serviceId, () => getService(serviceId))
  return <Loadable of={service}>{(loaded) => loaded && <ServiceRow service={loaded} {...row} />}</Loadable>
})
