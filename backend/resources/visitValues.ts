import type { ServiceValueRecord } from '../../src/model/service/ServiceRecord'
import type { Backend, Person } from '../backend'
import type { Upload } from '../multipart'
import { readPicture } from '../pictures'
import { illegal, unknown } from '../refusal'
import { staff } from '../roles'
import { idFrom, instantFrom, recordFrom } from '../wire'

/** Photos of visits, sent one by one outside the save queue. */
export function visitValues({ route, visits, pictures, now }: Backend) {
  function add(visitId: number | null, value: Omit<ServiceValueRecord, 'id' | 'visitId'>, person: Person) {
    const visit = visits.table.get(visitId)
    if (!visit || value.serviceElementId === null) throw unknown(2019, 'There is no such visit')
    const isSame = (one: ServiceValueRecord) =>
      one.serviceElementId === value.serviceElementId && one.value === value.value && value.value !== 'FAILED'
    const known = visit.serviceValues.find(isSame)
    if (known) return known
    const next = { ...visit, serviceValues: [...visit.serviceValues, { id: null, visitId: null, ...value }] }
    const saved = visit.deletedAt ? visits.plant(next) : visits.save(next, visit, person)
    return saved.serviceValues.at(-1)
  }

  route<Upload>('POST', 'servicevalues/:visitId/:elementId/image', staff, ({ params, body, person }) => {
    const picture = pictures.store('images', readPicture(body))
    const value = { serviceElementId: idFrom(params.elementId), value: String(picture), timestamp: now() }
    return add(idFrom(params.visitId), value, person)
  })

  /** Records that a photo could not be sent. */
  route('POST', 'servicevalues', staff, ({ body, person }) => {
    const { visitId, serviceElementId, value, timestamp } = recordFrom<ServiceValueRecord>(body)
    if (value !== 'FAILED') throw illegal('Values are saved with their visit')
    const failure = { serviceElementId: idFrom(serviceElementId), value, timestamp: instantFrom(timestamp) }
    return add(idFrom(visitId), failure, person)
  })
}
