import { autorun, observable, runInAction } from 'mobx'
import { sameId } from '../../../common/sameId'
import type { ServiceValueRecord } from '../../../model/service/ServiceRecord'
import { ServiceValue } from '../../../model/service/ServiceValue'
import type { Visit } from '../../../model/visit/Visit'

/**
 * Photos that the back end has stored, but that no open visit has yet. The carer may have left the visit meanwhile and
 * opened it again: a late answer must not overwrite what was recorded since then.
 */
const sent = observable<ServiceValueRecord>([], { deep: false })

/** Takes the back end's answer to a photo. */
export function addSentPhoto(answer: string) {
  const { attributes } = new ServiceValue(JSON.parse(answer) as Partial<ServiceValueRecord>)
  if (!attributes.id) throw new TypeError('The answer is no value')
  runInAction(() => sent.push({ ...attributes }))
}

/** Adds the sent photos of an element to an open visit, also later ones, until the returned function is called. */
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
