import { makeObservable, observableRef, runInAction } from 'mobx'
import { now } from '../../common/clock'
import { trackFailedAction } from '../../common/errorReports'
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

/** Longer texts are refused instead of being cut off, because colleagues act on them. */
export const maxMessageLength = 2500

interface Draft {
  text: string
  /** Null means the first type in the list. */
  type: string | null
  tagged: Person[]
  /** Identifies this text until it is sent, so that the back end stores a repeat only once, even from another tab. */
  mark?: string
  /** It was sent before without getting an answer, so that version may be stored. */
  isTried?: boolean
}

const empty: Draft = { text: '', type: null, tagged: [] }

/**
 * The message that a user is writing in a diary. The device keeps it until it is sent or cancelled, or the user signs
 * out, so it outlives the screen and an expired session.
 */
export class Composer {
  draft: Draft
  isSending = false
  failure: string[] = []
  /** Called with each message that the back end has accepted. */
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

  /** Clears the text. Tags and type stay for the next message. */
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
      // Keep the text if the user has typed more meanwhile.
      if (this.draft.text === text) this.change(empty)
      this.onSent?.(message)
    } catch (error) {
      trackFailedAction(error)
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
      // The phone's diary can't tag people.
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
    // The first try may have been stored with other choices, so save them again. Not on the phone, which offers none,
    // nor where the back end doesn't know marks: it has just stored this message as well.
    const mayBeOther = this.draft.isTried && !vl.phoneApp && isPropertyEnabled(EPropertyKnowsContract)
    this.change({ isTried: true })
    await message.save(null, { once: mark })
    return mayBeOther ? message.save({ ...chosen, type: chosen.type ?? '' }) : message
  }
}

const composers = new Map<string, Composer>()
vent.on('logout', () => composers.clear())

/** The signed-in user's composer for a diary, always the same one. */
export function composerFor(subject: Client | Nurse) {
  const id = `diaryNote-${vl.user.id}-${subject instanceof Client ? 'client' : 'carer'}-${subject.id}`
  let composer = composers.get(id)
  if (!composer) composers.set(id, (composer = new Composer(id, subject)))
  return composer
}
