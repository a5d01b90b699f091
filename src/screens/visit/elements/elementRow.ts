import { useEffect } from 'react'
import type { Client } from '../../../model/client/Client'
import type { ServiceElement } from '../../../model/service/ServiceElement'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import type { Visit } from '../../../model/visit/Visit'
import { getServiceValue } from '../serviceValues'

/** What every element row is given. It writes each change of the carer's into the visit at once (`setServiceValue`). */
export interface ElementRowProps {
  element: ServiceElement
  visit: Visit
  client: Client | null
  isReadOnly: boolean
}

/** What was recorded for an element that has one value. Showing it gives the visit an empty value to fill. */
export function useServiceValue({ element, visit }: ElementRowProps): ServiceValue | undefined {
  const id = element.id!
  useEffect(() => void getServiceValue(visit, id), [visit, id])
  return visit.getServiceValuesForElementId(id)[0]
}
