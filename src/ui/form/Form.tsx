import type { InputWrapperProps } from '@mantine/core'
import {
  compareStructural,
  computedStruct,
  createAtom,
  makeObservable,
  observable,
  observableRef,
  reaction,
  runInAction,
  type ObservableMap,
} from 'mobx'
import type { ChangeEvent } from 'react'
import { noState } from '../../common/constants'
import { getDateStringFromModel, getModelDateString, onCompanyClock } from '../../common/dates'
import { dirtyState } from '../../common/dirty'
import { vent } from '../../common/events'
import { isNotThere, refusalText } from '../../common/errors'
import { keepSession } from '../../common/extendSession'
import { isUnclear, RequestError } from '../../common/http'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyKnowsContract } from '../../common/propertyNames'
import { makeMark } from '../../common/session'
import { getLengthProblem } from '../../common/strings'
import { t } from '../../common/texts'
import type { Editable } from '../../common/vl'
import { ValidationError } from '../../common/validationTexts'
import type { CheckResult } from '../../common/validators'
import { Model, type SyncOptions } from '../../model/Model'
import { saveOverNewest } from '../../model/saveOverNewest'
import { readPath, writePath, type Path, type PathValue } from '../../model/paths'
import { fieldMark } from '../fieldMark'
import { makeUnreadTexts } from '../unreadTexts'
import { ColleagueNote } from './ColleagueNote'
import { changedPaths, mergeChanges, withValueAt } from './mergeChanges'

/** The paths whose value is text: only these can be edited in a text field. */
export type TextPath<A> = {
  [P in Path<A>]: [PathValue<A, P>] extends [string | null | undefined] ? P : never
}[Path<A>]

interface FormOptions<M extends Model<any>> {
  /**
   * Reads the current record if it has no address of its own: from its list, or from the record that contains it.
   * Returns undefined if it is gone. Preferably returns a fetched model: its `ETag` lets a save notice that a colleague
   * has saved in between.
   */
  read?: () => Promise<M | M['attributes'] | undefined>
  /** The back end knows the record although it has no id yet, such as an occurrence of a series. */
  isKnown?: boolean
  /**
   * Sends the copy with the user's changes, and updates the copy to what the back end has stored. Pass the options to
   * its `save`, which then sends only these changes.
   */
  send?(copy: M, options: SyncOptions): Promise<unknown>
  /** The field to which a refusal belongs, by the refusal's code: `{ 3001: 'username' }`. */
  refusedFields?: Record<string, Path<M['attributes']>>
  /** The field to which a check of the whole record belongs, by the check's name: `{ dateErrorContainer: 'endDate' }`. */
  checkedFields?: Record<string, Path<M['attributes']>>
  /** Problems that this screen finds in addition to the record's own checks, by path. */
  checks?: (draft: M) => Record<string, string>
  /**
   * The maximum length of texts, by path. A longer text is refused, not cut off. A stored text may be longer, because
   * other systems write texts too.
   */
  longest?: Record<string, number>
}

interface FieldOptions {
  /** How to write a colleague's value if it isn't a text or a day, such as the name behind an id. */
  show?: (value: unknown) => string
}

/** A day is sent as "2024-03-05" and comes back as a timestamp within that day on the organisation's clock. */
const toDay = (value: unknown) =>
  typeof value === 'number' ? getModelDateString(onCompanyClock(value)) : (value as string)

const showDay = (value: unknown) => (value ? getDateStringFromModel(toDay(value)) : '')

/** What a colleague has entered stands below the user's own input. */
const inputWrapperOrder: InputWrapperProps['inputWrapperOrder'] = ['label', 'input', 'error', 'description']

interface HasImportantFields {
  validateImportantFields(): { invalidFields: Record<string, CheckResult> }
}

/**
 * Edits one record:
 *
 *     const [form] = useState(() => new Form(client))
 *     <Dialog form={form} action={t('functions.save')} ...>
 *       <TextInput label={..} {...form.text('phone')} />
 *       <DateField label={..} {...form.field('dateOfBirth')} />
 *
 * The user edits a copy. Saving reads the record again and applies only this user's changes to it; the record itself
 * changes once the back end has accepted them.
 */
export class Form<M extends Model<any>> implements Editable {
  /** The copy that the user edits. */
  readonly draft: M
  isSaving = false
  /** What a colleague has changed as well, by path: the user decides which value counts. */
  readonly conflicts: ObservableMap<string, unknown> = observable.map({}, { deep: false })
  readonly unread = makeUnreadTexts()
  /** The paths of the fields that the user has left. Only these are checked before the first save. */
  readonly #left = observable.set<string>()
  readonly #refusals = observable.map<string, string>()
  private hasTried = false
  /** The state of the record that the user's changes are based on. */
  private base: M['attributes']
  /** The last save, if its answer was lost and nobody knows whether it arrived. */
  private lost: { copy: M; options: SyncOptions } | null = null
  /** Observed by each screen that shows the form. As long as there is one, the form's changes are guarded. */
  readonly #shown = createAtom(
    'form',
    () => this.#guard(),
    () => this.#release(),
  )
  #stopGuarding = () => {}

  constructor(
    readonly record: M,
    private readonly options: FormOptions<M> = {},
  ) {
    this.draft = this.#copyOf(record)
    this.base = this.draft.toJSON()
    makeObservable<this, 'hasTried' | 'base' | 'lost' | 'unsaved'>(this, {
      isSaving: observableRef,
      hasTried: observableRef,
      base: observableRef,
      lost: observableRef,
      // Compared by value, so that typing a letter redraws only its own field.
      problems: computedStruct,
      missing: computedStruct,
      unsaved: computedStruct,
    })
  }

  /** The paths that the user has changed and not saved yet. */
  get changes(): string[] {
    this.#shown.reportObserved()
    return this.unsaved
  }

  get hasChanges() {
    return this.changes.length > 0
  }

  /** The same for the guard, which mustn't count as a screen itself. */
  private get unsaved(): string[] {
    return [...new Set([...changedPaths(this.base, this.draft.toJSON()), ...this.unread.keys()])]
  }

  /** Whether there is anything to save. A change without an answer may be stored, even if the user has taken it back since. */
  get canSave() {
    return this.hasChanges || this.lost !== null
  }

  isChanged(path: string) {
    return !compareStructural(readPath(this.base, path), readPath(this.draft.attributes, path))
  }

  get<P extends Path<M['attributes']>>(path: P): PathValue<M['attributes'], P> {
    this.#shown.reportObserved()
    return this.draft.get(path as never) as PathValue<M['attributes'], P>
  }

  set<P extends Path<M['attributes']>>(path: P, value: PathValue<M['attributes'], P>) {
    keepSession()
    runInAction(() => {
      this.draft.set(path as never, value as never)
      for (const refused of this.#refusals.keys())
        if (refused === path || refused.startsWith(`${path}.`)) this.#refusals.delete(refused)
      this.unread.delete(path)
    })
  }

  /** What prevents saving, by path: failed checks of fields that the user has left, and the back end's refusals. */
  get problems(): Record<string, string> {
    const { messages } = this.draft.validate() ?? {}
    const checks = this.#atFields(Object.entries({ ...this.options.checks?.(this.draft), ...messages }))
    return {
      ...this.#tooLong,
      ...Object.fromEntries(checks.filter(this.#isDue)),
      ...Object.fromEntries([...this.unread].map(([path, { reason }]) => [path, reason])),
      ...Object.fromEntries(this.#refusals),
    }
  }

  get #tooLong(): Record<string, string> {
    const changed = Object.entries(this.options.longest ?? {}).filter(([path]) => this.isChanged(path))
    return Object.fromEntries(
      changed.flatMap(([path, most]) => {
        const problem = getLengthProblem(String(readPath(this.draft.attributes, path) ?? ''), most)
        return problem ? [[path, problem]] : []
      }),
    )
  }

  /** Don't mark a field that the user hasn't had a chance to fill in. */
  #isDue = ([path]: readonly [path: string, result: unknown]) => this.hasTried || this.#left.has(path)

  #atFields<T>(checks: [name: string, result: T][]) {
    const { checkedFields = {} } = this.options
    return checks.map(([name, result]) => [checkedFields[name] ?? name, result] as const)
  }

  /** What the organisation wants filled in, by path. The record can be saved without it. */
  get missing(): Record<string, string> {
    const { draft } = this as unknown as { draft: M & Partial<HasImportantFields> }
    const fields = this.#atFields(Object.entries(draft.validateImportantFields?.().invalidFields ?? {}))
    const due = draft.isNew() ? fields.filter(this.#isDue) : fields
    return Object.fromEntries(
      due.map(([path, { message }]) => [path, message ?? t('validation.important field empty')]),
    )
  }

  /** For a `TextInput` or `Textarea`. A field that had no value at first has none again when the user empties it. */
  text<P extends TextPath<M['attributes']>>(path: P) {
    return {
      ...this.#common(path),
      value: (this.get(path as never) ?? '') as string,
      onChange: ({ currentTarget: { value } }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => {
        const before = readPath(this.base, path)
        this.set(path as never, (value || (before ? '' : before)) as never)
      },
    }
  }

  /** For a field whose `onChange` gets the value itself: dates, selects, token inputs. */
  field<P extends Path<M['attributes']>>(path: P, options?: FieldOptions) {
    return {
      ...this.#common(path, options),
      value: this.get(path),
      onChange: (value: PathValue<M['attributes'], P>) => this.set(path, value),
    }
  }

  /** For a `DateField`, if the record stores the day as a timestamp. */
  day<P extends Path<M['attributes']>>(path: P) {
    return {
      ...this.#common(path, { show: showDay }),
      value: toDay(this.get(path)) || null,
      onChange: (day: string | null) => {
        const before = readPath(this.base, path)
        this.set(path, (before && toDay(before) === day ? before : day) as never)
      },
    }
  }

  /** For an `Input.Wrapper` around anything but a single input. */
  wrapper<P extends Path<M['attributes']>>(path: P, options?: FieldOptions) {
    const { onBlur, ...props } = this.#common(path, options)
    return { ...props, tabIndex: -1 }
  }

  /** For a `Checkbox` or `Switch`. */
  tick<P extends Path<M['attributes']>>(path: P) {
    const { 'data-path': dataPath, description, error } = this.#common(path)
    return {
      'data-path': dataPath,
      description,
      error,
      checked: Boolean(this.get(path)),
      onChange: ({ currentTarget }: ChangeEvent<HTMLInputElement>) =>
        this.set(path, currentTarget.checked as never),
    }
  }

  #common(path: string, { show }: FieldOptions = {}) {
    const { [path]: error } = this.problems
    const { [path]: warning } = error ? {} : this.missing
    return {
      'data-path': path,
      onBlur: () => runInAction(() => void this.#left.add(path)),
      inputWrapperOrder,
      labelProps: this.isChanged(path) ? { 'data-changed': t('form.changed') } : undefined,
      description: this.conflicts.has(path) ? (
        <ColleagueNote form={this} path={path} show={show} />
      ) : undefined,
      error: undefined,
      ...fieldMark({ error, warning }),
    }
  }

  keepMine(path: string) {
    this.conflicts.delete(path)
  }

  takeTheirs(path: string) {
    runInAction(() => {
      const theirs = this.conflicts.get(path)
      this.draft.set(withValueAt(this.draft.toJSON(), path.split('.'), theirs) as never)
      this.unread.delete(path)
      this.conflicts.delete(path)
    })
  }

  /** Returns false if the user has to fix something first; the fields then say what. */
  save = async (): Promise<boolean> => {
    if (this.isSaving) return false
    runInAction(() => {
      this.isSaving = true
      this.hasTried = true
      this.#refusals.clear()
    })
    try {
      if (this.isHeldUp) return false
      await this.#repeatLost()
      const isKnown = this.options.isKnown || !this.draft.isNew()
      if (!isKnown) await this.#send(this.#copyOf(this.draft), {})
      else if (this.canSave) return await this.#sendOverPresent()
      return true
    } catch (error) {
      if (!this.#placeRefusals(error)) throw error
      return false
    } finally {
      runInAction(() => (this.isSaving = false))
    }
  }

  /**
   * Sends the lost save again to learn whether it has arrived: the back end only repeats its answer, or refuses it. It must not carry
   * it out now: the user may have corrected an address for an invitation, or a date from which visits lose their carers.
   */
  async #repeatLost() {
    if (!this.lost) return
    const { copy, options } = this.lost
    // Another back end would carry it out twice, and undo what colleagues have saved since.
    if (!isPropertyEnabled(EPropertyKnowsContract)) return
    await this.#send(this.#copyOf(copy), { ...options, over: noState }).catch((error: unknown) => {
      // A refusal means that the first attempt hadn't arrived, and the user's current input may be valid.
      if (this.lost || !(error instanceof RequestError)) throw error
    })
  }

  #sendOverPresent = () =>
    saveOverNewest(async (markOf) => {
      const { present, mark } = await this.#readAfresh()
      this.#putOver(present)
      if (this.isHeldUp) return false
      await this.#send(this.#copyOf(this.draft), { since: present, over: markOf(present, mark) })
      return true
    })

  /** Whether the user has to fix or decide something before it can be saved. */
  get isHeldUp() {
    return Object.keys(this.problems).length > 0 || this.conflicts.size > 0
  }

  /** The record as the back end has it now, with its mark if it has one. */
  async #readAfresh(): Promise<{ present: M['attributes']; mark?: string | null }> {
    const { read = () => this.#copyOf(this.record).fetch() } = this.options
    const found = await read().catch((error: unknown) => {
      if (!isNotThere(error)) throw error
    })
    if (!found) throw new ValidationError({}, t('form.colleague deleted'))
    return found instanceof Model ? { present: found.toJSON(), mark: found.mark } : { present: found }
  }

  /** Also removes values meant for a single save, such as a new PIN. */
  #take(merged: M['attributes']) {
    for (const name of Object.keys(this.draft.attributes as object))
      if (!(name in merged)) this.draft.unset(name)
    this.draft.set(merged as never)
  }

  /** Applies the user's changes to a newer state of the record. What others have changed in other fields simply appears. */
  #putOver(theirs: M['attributes']) {
    const base = this.#baseUnder(theirs)
    const { merged, conflicts } = this.merge(base, this.draft.toJSON() as M['attributes'], theirs)
    runInAction(() => {
      this.base = theirs
      this.lost = null
      this.#take(merged)
      this.record.set(theirs as never, { fromBackend: true })
      for (const { path, theirs: value } of conflicts) this.conflicts.set(path, value)
    })
  }

  /** Some forms ask about more than the fields that both have changed, or count several fields as one. */
  protected merge(base: M['attributes'], mine: M['attributes'], theirs: M['attributes']) {
    return mergeChanges(base, mine, theirs)
  }

  /** The state that the user's changes are based on. What has arrived of a save without an answer is part of it. */
  #baseUnder(theirs: M['attributes']): M['attributes'] {
    if (!this.lost) return this.base
    const lost = this.lost.copy.toJSON()
    const arrived = changedPaths(this.base, lost).filter((path) =>
      compareStructural(readPath(lost, path), readPath(theirs, path)),
    )
    const take = (base: unknown, path: string) => writePath(base, path.split('.'), readPath(theirs, path))
    return arrived.reduce(take, this.base) as M['attributes']
  }

  /** The list comes with the copy: some records have their address from it. */
  #copyOf(one: M) {
    const copy = one.clone()
    copy.collection = this.record.collection
    return copy
  }

  async #send(copy: M, given: SyncOptions) {
    const options = { once: makeMark(), ...given }
    const before = copy.clone()
    const sent = copy.toJSON() as M['attributes']
    try {
      await (this.options.send ? this.options.send(copy, options) : copy.save(null, options))
    } catch (error) {
      runInAction(() => (this.lost = isUnclear(error) ? { copy: before, options } : null))
      throw error
    }
    const stored = copy.toJSON() as M['attributes']
    runInAction(() => {
      this.lost = null
      // Keep what the user typed during the save.
      const { merged } = mergeChanges(sent, this.draft.toJSON() as M['attributes'], stored)
      this.base = stored
      this.#take(merged)
      this.record.set(stored as never, { fromBackend: true })
      this.hasTried = false
      this.#left.clear()
    })
  }

  /** Shows each reason of a refusal at its field. Returns false if a reason has no field. */
  #placeRefusals(error: unknown) {
    const reasons = error instanceof RequestError ? Object.entries(error.responseJSON?.errors ?? {}) : []
    const placed = reasons.map(([code, reason]) => {
      const named = typeof reason === 'object' ? (reason.params?.field as string | undefined) : undefined
      const isKnown = named !== undefined && readPath(this.draft.attributes, named) !== undefined
      const path = this.options.refusedFields?.[code] ?? (isKnown ? named : undefined)
      return path === undefined ? null : ([path, refusalText(code, reason)] as const)
    })
    if (!placed.length || placed.includes(null)) return false
    runInAction(() => placed.forEach((one) => this.#refusals.set(...one!)))
    return true
  }

  markDirty(userMsg?: string) {
    dirtyState.hold(this, userMsg)
    return true
  }

  markClean() {
    dirtyState.markClean(this)
  }

  /** While the form is on the screen, the app asks before the user leaves it with changes. */
  #guard() {
    this.#stopGuarding = reaction(
      () => this.unsaved.length > 0,
      (hasChanges) => (hasChanges ? this.markDirty() : this.markClean()),
      { fireImmediately: true },
    )
  }

  #release() {
    this.#stopGuarding()
    this.markClean()
    if (!this.lost) return
    if (!this.draft.isNew()) this.#showStored().catch(() => undefined)
    // The screen behind can refresh only once this form is gone.
    else queueMicrotask(() => vent.fire('request:unclear'))
  }

  /** Shows what the back end has stored when the user gives up after a save without an answer. */
  async #showStored() {
    const { present } = await this.#readAfresh()
    this.record.set(present as never, { fromBackend: true })
  }
}
