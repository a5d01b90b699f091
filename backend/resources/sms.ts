import type { Backend } from '../backend'
import { illegal } from '../refusal'
import { staff } from '../roles'
import { idsFrom, text } from '../wire'

/** Text messages to carers' phones, all or none: after an unclear answer the sender tries again, and each one costs money. */
export const sms = ({ route, people, outbox }: Backend) =>
  route('POST', 'message', staff, ({ body }) => {
    const content = text(body?.content, 480)
    if (!content.trim()) throw illegal('The message is empty')
    const receivers = new Set(idsFrom(body['recipients[]'] ?? body.recipients))
    const carers = [...receivers].map((id) => people.carer(id))
    // A draft may be older than their leaving.
    const left = carers.find((carer) => carer && !carer.enabled)
    if (left) throw illegal(`${left.firstnames} ${left.lastname} is archived`)
    const numbers = carers.map((carer) => carer?.phonenumbers.phoneMobile)
    if (!numbers.length) throw illegal('The message has no receiver')
    if (!numbers.every(Boolean)) throw illegal('A receiver has no mobile number')
    for (const number of numbers) outbox.add('SMS', number!, content)
  })
