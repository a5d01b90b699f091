import { runInAction } from 'mobx'
import { now } from '../../common/clock'
import type { ServiceValueRecord } from '../../model/service/ServiceRecord'
import type { Service } from '../../model/service/Service'
import { ServiceValue } from '../../model/service/ServiceValue'
import type { Visit } from '../../model/visit/Visit'

/** The inputs of a service on a visit. One that was taken out of the service stays where something was recorded for it. */
export const getShownElements = (service: Service, visit: Visit) =>
  service.elements.filter(
    (element) =>
      !element.get('removed') ||
      visit.getServiceValuesForElementId(element.id!).some((value) => value.getText() !== ''),
  )

/** What was recorded for an element: the first of its values, which is created when the visit has none. */
export function getServiceValue(visit: Visit, elementId: number): ServiceValue {
  const [known] = visit.getServiceValuesForElementId(elementId)
  if (known) return known
  const value = new ServiceValue({ visitId: visit.id, serviceElementId: elementId })
  // An empty one isn't the carer's change: it is kept with the next one.
  visit.addServiceValue(value, { doNotCache: true })
  return value
}

/** Records a value. It is in the visit, and so on its way into the phone's copy, when this returns. */
export function setServiceValue(visit: Visit, elementId: number, value: ServiceValueRecord['value']) {
  runInAction(() => {
    getServiceValue(visit, elementId).set({ value, timestamp: now() })
    visit.updateElements()
  })
}
