import type { Instant } from '../../common/dates'
import { Collection } from '../Collection'
import type { ChangeOptions } from '../Model'
import { Message } from './Message'
import type { MessageRecord } from './MessageRecord'

interface MessageOptions extends ChangeOptions {
  clientId?: number
  /** The carer whose messages are listed. Takes precedence over a client. */
  targetUserId?: number
  startTime?: Instant
  endTime?: Instant
  /** The latest message first. */
  reverseSortDirection?: boolean
}

/** The diary messages about one client, or about one carer, in a time range. */
export class MessageCollection extends Collection<Message> {
  declare options: MessageOptions

  protected make(values: Partial<MessageRecord>, options: ChangeOptions) {
    return new Message(values, options)
  }

  override url() {
    const { clientId, targetUserId, startTime, endTime } = this.options
    const whose = targetUserId ? `carer/${targetUserId}` : clientId
    if (!whose) throw new Error('Messages are about a client or a carer')
    return `messages/range/${whose}/${Number(startTime)}/${Number(endTime)}`
  }

  override comparator(message: Message) {
    const time = message.get('timestamp') || 0
    return this.options.reverseSortDirection ? -time : time
  }
}
