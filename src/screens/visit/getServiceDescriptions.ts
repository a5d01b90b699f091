import { sameId } from '../../common/sameId'
import type { Client } from '../../model/client/Client'

/** The client's own instructions for a service. */
export function getServiceDescriptions(client: Client, serviceId: number | null): string[] {
  const entries = [
    ...client.services,
    ...client.healthServices,
    ...client.conditions.models.flatMap((condition) => condition.getServices().models),
  ]
  return entries
    .filter((entry) => sameId(entry.getServiceId(), serviceId))
    .flatMap((entry) => entry.attributes.description || [])
}
