import { makeAutoObservable, runInAction } from 'mobx'
import { trackFault } from '../../common/errorReports'
import { saveErrorLines } from '../../common/errors'
import { reqres } from '../../common/events'
import { isUnclear } from '../../common/http'
import { makeMark } from '../../common/session'
import { storage } from '../../common/storage'
import { getLengthProblem } from '../../common/strings'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { sendTextMessage } from '../../model/message/sendTextMessage'
import type { Person } from '../../ui/people'

/** Longer texts are refused instead of being cut off, because carers act on them. */
export const longestMessage = 480

type Draft = Pick<TextMessage, 'recipients' | 'text' | 'failure' | 'mark'>

/** A text message to carers, from its first letter until it is sent. */
export class TextMessage {
  state: 'compose' | 'sending' | 'errored' | 'done' = 'compose'
  recipients: Person[] = []
  text = ''
  /** The start of a name that isn't chosen yet. */
  typedName = ''
  failure: string[] = []
  /** Identifies the message until it is changed: sent again after an unclear answer, it reaches nobody twice. */
  mark = makeMark()
  /** The team whose carers the name search offers: an id or "all". */
  team = reqres.request('menu:selectedTeam') || 'all'

  /** Whether the draft is stored on the device, as far as this tab knows. */
  private isKept = false

  /** A named draft is stored on the device, so it outlives the screen, a reload and the session. */
  constructor(private readonly draft?: string) {
    const kept = draft && storage.read<Draft>(draft)
    if (kept) Object.assign(this, kept.value, { isKept: true })
    makeAutoObservable(this)
  }

  private keep() {
    const { draft, recipients, text, failure, mark } = this
    if (!draft) return
    if (this.state === 'done' || !(text || recipients.length)) storage.remove(draft)
    else storage.writeDraft(draft, { recipients, text, failure, mark } satisfies Draft)
    this.isKept = storage.read(draft) !== undefined
  }

  setRecipients(recipients: Person[]) {
    // Keep only what the field shows, not the carers' whole records.
    this.recipients = recipients.map(({ id, firstnames, lastname, phonenumbers }) => ({
      id,
      firstnames,
      lastname,
      phonenumbers,
    }))
    this.mark = makeMark()
    this.keep()
  }

  typeName(name: string) {
    this.typedName = name
  }

  setText(text: string) {
    this.text = text
    this.mark = makeMark()
    this.keep()
  }

  /** The carers who can be chosen, by name. */
  get offered() {
    return vl.nurseCollection?.getActiveCarersForTeam(this.team) ?? []
  }

  /** Adds all carers of a team, even those without a number. */
  addTeam(team: string) {
    this.team = team
    const chosen = new Set(this.recipients.map(({ id }) => id))
    const added = this.offered.filter(({ id }) => !chosen.has(id!)).map((carer) => carer.toJSON() as Person)
    this.setRecipients([...this.recipients, ...added])
  }

  get withoutNumber() {
    return this.recipients.filter(({ id }) => !vl.nurseCollection?.get(id)?.getMobilePhone())
  }

  get lengthProblem() {
    return getLengthProblem(this.text, longestMessage)
  }

  get canSend() {
    return Boolean(
      this.recipients.length &&
      this.text.trim() &&
      !this.withoutNumber.length &&
      !this.lengthProblem &&
      !this.typedName.trim(),
    )
  }

  async send() {
    if (this.state === 'sending' || this.state === 'done' || !this.canSend) return
    if (this.isKept && !storage.read(this.draft!)) {
      // Another tab has sent the draft, or discarded it.
      this.failure = [t('messages.sms sent elsewhere')]
      this.keep()
      return
    }
    this.state = 'sending'
    this.failure = []
    try {
      await sendTextMessage(
        this.recipients.map(({ id }) => id),
        this.text,
        this.mark,
      )
      runInAction(() => {
        this.state = 'done'
        this.keep()
      })
    } catch (error) {
      trackFault(error)
      runInAction(() => {
        this.state = 'errored'
        this.failure = isUnclear(error) ? [t('messages.sms perhaps sent')] : saveErrorLines(error)
        this.keep()
      })
    }
  }
}
