import { runInAction } from 'mobx'
import { now } from '../../common/clock'
import type { ServiceValueRecord } from '../../model/service/ServiceRecord'
import type { Service } from '../../model/service/Service'
import { ServiceValue } from '../../model/service/ServiceValue'
import type { Visit } from '../../model/visit/Visit'

/** The inputs of a service on a visit. An input that was removed from the service stays if something was recorded for it. */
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
  // An empty value isn't the carer's change, so it is only stored with the next one.
  visit.addServiceValue(value, { doNotCache: true })
  return value
}

/** Records a value. When this returns, the value is in the visit and on its way into the phone's copy. */
export function setServiceValue(visit: Visit, elementId: number, value: ServiceValueRecord['value']) {
  runInAction(() => {
    getServiceValue(visit, elementId).set({ value, timestamp: now() })
    visit.updateElements()
  })
}
