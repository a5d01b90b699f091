import type { Backend } from '../backend'
import { illegal } from '../refusal'
import { staff } from '../roles'
import { idsFrom, text } from '../wire'

/** Short messages to carers' phones. All go out or none: who gets an unclear answer sends again, and each costs. */
export const sms = ({ route, people, outbox }: Backend) =>
  route('POST', 'message', staff, ({ body }) => {
    const content = text(body?.content, 480)
    if (!content.trim()) throw illegal('The message is empty')
    const receivers = new Set(idsFrom(body['recipients[]'] ?? body.recipients))
    const numbers = [...receivers].map((id) => people.carer(id)?.phonenumbers.phoneMobile)
    if (!numbers.length) throw illegal('The message has no receiver')
    if (!numbers.every(Boolean)) throw illegal('A receiver has no mobile number')
    for (const number of numbers) outbox.add('SMS', number!, content)
  })
