import { useEffect } from 'react'
import type { Client } from '../../../model/client/Client'
import type { ServiceElement } from '../../../model/service/ServiceElement'
import type { ServiceValue } from '../../../model/service/ServiceValue'
import type { Visit } from '../../../model/visit/Visit'
import { getServiceValue } from '../serviceValues'

/** What every element row gets. The row writes each of the carer's changes into the visit at once (`setServiceValue`). */
export interface ElementRowProps {
  element: ServiceElement
  visit: Visit
  client: Client | null
  isReadOnly: boolean
}

/** The recorded value of an element that has only one. If there is none yet, the visit gets an empty value to fill in. */
export function useServiceValue({ element, visit }: ElementRowProps): ServiceValue | undefined {
  const id = element.id!
  useEffect(() => void getServiceValue(visit, id), [visit, id])
  return visit.getServiceValuesForElementId(id)[0]
}
