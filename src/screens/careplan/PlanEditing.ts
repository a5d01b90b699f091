import { compareStructural, makeObservable, observableRef, runInAction } from 'mobx'
import { hasReason } from '../../common/errors'
import { vent } from '../../common/events'
import type { CareplanRowRecord } from '../../model/careplan/CareplanRecord'
import { Careplan } from '../../model/careplan/Careplan'
import { copyTemplateRow } from '../../model/careplan/CareplanRow'
import { CarePlanTemplate } from '../../model/careplan/CarePlanTemplate'
import type { SyncOptions } from '../../model/Model'
import { Form } from '../../ui/form'
import { getConflictPath } from './rowPaths'

/** Why this user's change failed: a colleague, or an earlier try whose answer was lost, has done this first. */
export type Overtaken = 'locked meanwhile' | 'reviewed meanwhile' | 'made meanwhile'

class OvertakenError extends Error {
  constructor(readonly by: Overtaken) {
    super(by)
  }
}

/** A client's care plan while the office edits it. */
export class PlanEditing {
  form: Form<Careplan>
  readonly clientId: number

  constructor(readonly plan: Careplan) {
    this.clientId = plan.getClient()!
    this.form = this.#newForm()
    makeObservable(this, { form: observableRef })
  }

  #newForm() {
    return new Form(this.plan, { read: this.#readAfresh, send: this.#send })
  }

  /** Returns false if the user has to correct something first. */
  save = () => this.#whileUnlocked(() => this.form.save())

  /** Saves and locks the plan. It only shows as locked once the back end has accepted this. */
  lock(reviewDue: string | null) {
    return this.#whileUnlocked(async () => {
      const { form } = this
      const before = form.get('needsReviewDate')
      let isLocked = false
      form.set('locked', true)
      form.set('needsReviewDate', reviewDue as never)
      try {
        return (isLocked = await form.save())
      } finally {
        // Otherwise the next save would lock the plan.
        if (!isLocked) {
          form.set('locked', false)
          form.set('needsReviewDate', before)
        }
      }
    })
  }

  /** Returns whether the plan was saved, or what a colleague did first. */
  async #whileUnlocked(save: () => Promise<boolean>): Promise<boolean | Overtaken> {
    try {
      const isSaved = await save()
      if (isSaved) vent.fire('careplan:changed', this.clientId)
      return isSaved
    } catch (error) {
      if (!(error instanceof OvertakenError)) throw error
      return error.by
    }
  }

  #show(present: Careplan) {
    this.plan.set(present.toJSON(), { fromBackend: true })
    this.form = this.#newForm()
  }

  /** Reviews the plan as it is now, because an old copy would undo what colleagues have written. */
  async review(notes: string): Promise<true | Overtaken> {
    const present = await this.#fetch()
    const isLocked = present.get('locked')
    if (isLocked) await present.review(notes)
    runInAction(() => {
      this.#takeLock(present)
      // Keep what the user typed before a colleague locked the plan.
      if (!this.form.hasChanges) this.#show(present)
    })
    vent.fire('careplan:changed', this.clientId)
    // The user's own review may be stored although its answer was lost.
    return isLocked || present.get('review') === notes || 'reviewed meanwhile'
  }

  /** Adds the template's categories that the plan lacks. Returns how many, or null if there is no template. */
  async importTemplate(): Promise<number | null> {
    const template = await new CarePlanTemplate().fetch()
    if (template.isNew()) return null
    const rows = [...this.form.get('rows')]
    const known = new Set(rows.filter(({ isDeleted }) => !isDeleted).map(nameOf))
    const added = template.getRows().filter((row) => {
      if (known.has(nameOf(row))) return false
      known.add(nameOf(row))
      return true
    })
    if (added.length) this.form.set('rows', [...rows, ...added.map(copyTemplateRow)])
    return added.length
  }

  #fetch = () => new Careplan({ client: this.clientId }).fetch()

  #takeLock(present: Careplan) {
    const { locked, needsReviewDate, review } = present.attributes
    this.plan.set({ locked, needsReviewDate, review }, { fromBackend: true })
  }

  #refuseLocked(present: Careplan) {
    if (!present.get('locked')) return
    this.#takeLock(present)
    throw new OvertakenError('locked meanwhile')
  }

  #readAfresh = async () => {
    const present = await this.#fetch()
    this.#refuseLocked(present)
    this.#askAboutDeletions(present.get('rows'))
    return present
  }

  /** Asks the user before deleting a category that a colleague has changed meanwhile. */
  #askAboutDeletions(theirs: CareplanRowRecord[]) {
    for (const { id, isDeleted } of this.form.draft.get('rows')) {
      const [was, is] = [this.plan.get('rows'), theirs].map((rows) => rows.find((row) => row.id === id))
      if (isDeleted && is && !compareStructural(was, is))
        this.form.conflicts.set(getConflictPath(id, 'isDeleted'), false)
    }
  }

  #send = async (plan: Careplan, options: SyncOptions) => {
    try {
      const isLock = plan.get('locked')
      // The address of the request locks the plan, not this field.
      plan.set('locked', false)
      await (isLock ? plan.lock(options) : plan.save(null, options))
      // After a lock without an answer, the user may have given up locking. It is stored all the same.
      if (isLock && !this.form.get('locked')) this.#refuseLocked(plan)
    } catch (error) {
      throw plan.isNew() && hasReason(error, 2001) ? new OvertakenError('made meanwhile') : error
    }
  }
}

const nameOf = ({ category }: CareplanRowRecord) => (category ?? '').trim()

/** A client's first plan, copied from the template. Null if there is no template. */
export async function startFromTemplate(clientId: number): Promise<Careplan | null> {
  const template = await new CarePlanTemplate().fetch()
  if (template.isNew() && !template.getRows().length) return null
  return new Careplan({
    client: clientId,
    rows: template.getRows().map((row) => ({ ...copyTemplateRow(row), status: row.status })),
  })
}
