import { autorun, observable, runInAction } from 'mobx'
import { sameId } from '../../../common/sameId'
import type { ServiceValueRecord } from '../../../model/service/ServiceRecord'
import { ServiceValue } from '../../../model/service/ServiceValue'
import type { Visit } from '../../../model/visit/Visit'

/**
 * Values of photographs that the back end has taken and no open visit has yet. The carer may have left the visit
 * meanwhile, and opened it again: what was recorded since then must not be lost for a late answer.
 */
const sent = observable<ServiceValueRecord>([], { deep: false })

/** Takes the back end's answer to a photograph. */
export function addSentPhoto(answer: string) {
  const { attributes } = new ServiceValue(JSON.parse(answer) as Partial<ServiceValueRecord>)
  if (!attributes.id) throw new TypeError('The answer is no value')
  runInAction(() => sent.push({ ...attributes }))
}

/** Adds the photographs of an element to a visit that is open, those to come too; the answer ends it. */
export const followSentPhotos = (visit: Visit, elementId: number) =>
  autorun(() => {
    const own = sent.filter(
      (value) => sameId(value.visitId, visit.id) && sameId(value.serviceElementId, elementId),
    )
    runInAction(() => {
      for (const value of own) {
        sent.remove(value)
        visit.addServiceValue(new ServiceValue(value))
      }
    })
  })
