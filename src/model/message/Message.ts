import { Model } from '../Model'
import type { MessageRecord } from './MessageRecord'

/** The type of a text message that the office has sent. */
export const EMessageTypeManagerSMS = 'application_sms'

/** A message in a client's or carer's diary. */
export class Message extends Model<MessageRecord> {
  protected override defaults(): Partial<MessageRecord> {
    return { id: null, value: '', client_id: null, user_id: null }
  }

  protected override urlRoot() {
    return 'messages'
  }

  /** For a new message, the back end may return just its id. */
  override parse(answer: unknown) {
    return typeof answer === 'number' ? { id: answer } : super.parse(answer)
  }
}
