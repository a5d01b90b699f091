import { makeAutoObservable, runInAction } from 'mobx'
import { trackFault } from '../../common/errorReports'
import { saveErrorLines } from '../../common/errors'
import { reqres } from '../../common/events'
import { RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { sendTextMessage } from '../../model/message/sendTextMessage'
import type { Person } from '../../ui/people'

/** Whether nobody can tell what has become of the request. */
const isUnclear = (error: unknown) =>
  error instanceof RequestError &&
  (error.status === 0 || error.status >= 502 || error.statusText === 'parsererror')

/** A text message to carers, from its first letter until it has gone out. */
export class TextMessage {
  state: 'compose' | 'sending' | 'errored' | 'done' = 'compose'
  recipients: Person[] = []
  text = ''
  failure: string[] = []
  /** Whose carers the name search offers: an id or "all". */
  team = reqres.request('menu:selectedTeam') || 'all'

  constructor() {
    makeAutoObservable(this)
  }

  setRecipients(recipients: Person[]) {
    this.recipients = recipients
  }

  setText(text: string) {
    this.text = text
  }

  /** The carers who can be chosen, in the order of their names. */
  get offered() {
    return vl.nurseCollection?.getActiveCarersForTeam(this.team) ?? []
  }

  /** Adds all carers of a team, those without a number too. */
  addTeam(team: string) {
    this.team = team
    const chosen = new Set(this.recipients.map(({ id }) => id))
    const added = this.offered.filter(({ id }) => !chosen.has(id!)).map((carer) => carer.toJSON() as Person)
    this.recipients = [...this.recipients, ...added]
  }

  get withoutNumber() {
    return this.recipients.filter(({ id }) => !vl.nurseCollection?.get(id)?.getMobilePhone())
  }

  get canSend() {
    return Boolean(this.recipients.length && this.text.trim() && !this.withoutNumber.length)
  }

  async send() {
    if (this.state === 'sending' || this.state === 'done' || !this.canSend) return
    this.state = 'sending'
    this.failure = []
    try {
      await sendTextMessage(
        this.recipients.map(({ id }) => id),
        this.text,
      )
      runInAction(() => (this.state = 'done'))
    } catch (error) {
      trackFault(error)
      runInAction(() => {
        this.state = 'errored'
        this.failure = isUnclear(error) ? [t('messages.sms perhaps sent')] : saveErrorLines(error)
      })
    }
  }
}
