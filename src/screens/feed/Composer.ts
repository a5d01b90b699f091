import { makeObservable, observableRef, runInAction } from 'mobx'
import { now } from '../../common/clock'
import { trackFault } from '../../common/errorReports'
import { saveErrorLines } from '../../common/errors'
import { vent } from '../../common/events'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import { makeMark } from '../../common/session'
import { storage } from '../../common/storage'
import { getLengthProblem } from '../../common/strings'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { Message } from '../../model/message/Message'
import type { Nurse } from '../../model/user/Nurse'
import type { Person } from '../../ui/people'
import { noType } from './messageTypes'

/** A longer one isn't cut off: colleagues act on what it says. */
export const maxMessageLength = 2500

interface Draft {
  text: string
  /** Null: the first one of the list. */
  type: string | null
  tagged: Person[]
  /** The name of this text until it is sent: what comes again, also from another tab, is stored once. */
  mark?: string
  /** It has gone out, and may be stored as it was then, though no answer came. */
  isTried?: boolean
}

const empty: Draft = { text: '', type: null, tagged: [] }

/**
 * The message that a user is writing into one diary. It waits on the device until it is sent or cancelled, or the user signs
 * out; so it lives longer than the screen and the session.
 */
export class Composer {
  draft: Draft
  isSending = false
  failure: string[] = []
  /** Told of each message that the back end has taken. */
  onSent: ((message: Message) => void) | null = null

  constructor(
    readonly id: string,
    readonly subject: Client | Nurse,
  ) {
    this.draft = storage.read<Draft>(id)?.value ?? empty
    makeObservable(this, { draft: observableRef, isSending: observableRef, failure: observableRef })
  }

  get lengthProblem() {
    return getLengthProblem(this.draft.text, maxMessageLength)
  }

  get canBeSent() {
    return !this.isSending && this.draft.text.trim() !== '' && !this.lengthProblem
  }

  change(changes: Partial<Draft>) {
    const ofText = changes.text === undefined ? {} : { mark: makeMark(), isTried: false }
    runInAction(() => (this.draft = { ...this.draft, ...ofText, ...changes }))
    if (this.draft.text) storage.writeDraft(this.id, this.draft)
    else storage.remove(this.id)
  }

  /** Who was tagged, and the type, stay for the next message. */
  cancel() {
    runInAction(() => (this.failure = []))
    this.change({ text: '' })
  }

  /** Sends the message. The type is the chosen one, or the first that the user sees. */
  async send(type?: string) {
    if (!this.canBeSent) return
    const { text } = this.draft
    runInAction(() => Object.assign(this, { isSending: true, failure: [] }))
    let failure: string[] = []
    try {
      const message = await this.#store(type)
      // Whoever has typed on meanwhile keeps the text.
      if (this.draft.text === text) this.change(empty)
      this.onSent?.(message)
    } catch (error) {
      trackFault(error)
      failure = saveErrorLines(error)
    }
    runInAction(() => Object.assign(this, { isSending: false, failure }))
  }

  async #store(type?: string) {
    const { text, tagged, mark } = this.draft
    const idsOf = (isClient: boolean) =>
      tagged.filter(({ _type }) => (_type === 'client') === isClient).map(({ id }) => id)
    const isClient = this.subject instanceof Client
    const { id } = this.subject
    const chosen = {
      type: (type !== noType && type?.trim()) || undefined,
      // The phone's diary has nobody to tag.
      ...(!vl.phoneApp && { taggedClients: idsOf(true), taggedUsers: idsOf(false) }),
    }
    const message = new Message({
      value: text.trim(),
      timestamp: now(),
      client_id: isClient ? id : null,
      user_id: vl.user.id,
      ...(!vl.phoneApp && { targetUser_id: isClient ? null : id }),
      ...chosen,
    })
    // Who doesn't know the mark has just stored this one as well, and the phone has nothing to choose.
    const mayBeOther = this.draft.isTried && !vl.phoneApp && isPropertyEnabled(EPropertyKnowsContract)
    this.change({ isTried: true })
    await message.save(null, { once: mark })
    return mayBeOther ? message.save({ ...chosen, type: chosen.type ?? '' }) : message
  }
}

const composers = new Map<string, Composer>()
vent.on('logout', () => composers.clear())

/** The one composer of the signed-in user for a diary. */
export function composerFor(subject: Client | Nurse) {
  const id = `diaryNote-${vl.user.id}-${subject instanceof Client ? 'client' : 'carer'}-${subject.id}`
  let composer = composers.get(id)
  if (!composer) composers.set(id, (composer = new Composer(id, subject)))
  return composer
}
