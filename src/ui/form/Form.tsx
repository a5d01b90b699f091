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
import { readPath, type Path, type PathValue } from '../../model/paths'
import { fieldMark } from '../fieldMark'
import { makeUnreadTexts } from '../unreadTexts'
import { ColleagueNote } from './ColleagueNote'
import { changedPaths, mergeChanges, withValueAt } from './mergeChanges'

/** The paths whose value is text; only these can stand in a text field. */
export type TextPath<A> = {
  [P in Path<A>]: [PathValue<A, P>] extends [string | null | undefined] ? P : never
}[Path<A>]

interface FormOptions<M extends Model<any>> {
  /**
   * Reads the record as it is now, where it has no address of its own: from its list, or from the record that holds it.
   * Undefined when it is gone. Best is a record that was fetched: it has the `ETag` by which a save notices a colleague's that came
   * in between.
   */
  read?: () => Promise<M | M['attributes'] | undefined>
  /** The back end knows the record although it has no id yet: an occurrence of a series. */
  isKnown?: boolean
  /**
   * Sends the copy with the user's changes, and leaves in it what the back end has stored. The options are for its `save`,
   * which then brings these changes alone.
   */
  send?(copy: M, options: SyncOptions): Promise<unknown>
  /** To which field a refusal belongs, by its code: `{ 3001: 'username' }`. */
  refusedFields?: Record<string, Path<M['attributes']>>
  /** To which field a check of the whole record belongs, by its name: `{ dateErrorContainer: 'endDate' }`. */
  checkedFields?: Record<string, Path<M['attributes']>>
  /** What this screen asks for besides the record's own checks, by path. */
  checks?: (draft: M) => Record<string, string>
  /**
   * The most characters of texts that are refused when they are longer, not cut off, by path. What is stored may be longer: other
   * systems write too.
   */
  longest?: Record<string, number>
}

interface FieldOptions {
  /** How a colleague's value reads, where it is no text or day: the name behind an id. */
  show?: (value: unknown) => string
}

/** A day goes out as "2024-03-05" and comes back as an instant of that day at the company. */
const toDay = (value: unknown) =>
  typeof value === 'number' ? getModelDateString(onCompanyClock(value)) : (value as string)

const showDay = (value: unknown) => (value ? getDateStringFromModel(toDay(value)) : '')

interface HasImportantFields {
  validateImportantFields(): { invalidFields: Record<string, CheckResult> }
}

/**
 * The editing of one record:
 *
 *     const [form] = useState(() => new Form(client))
 *     <Dialog form={form} action={t('functions.save')} ...>
 *       <TextInput label={..} {...form.text('phone')} />
 *       <DateField label={..} {...form.field('dateOfBirth')} />
 *
 * A copy is edited. A save reads the record afresh and puts only this user's changes over it; the record itself changes when
 * the back end has taken them.
 */
export class Form<M extends Model<any>> implements Editable {
  /** What is edited. */
  readonly draft: M
  isSaving = false
  /** What a colleague has changed as well, by path: the user says which counts. */
  readonly conflicts: ObservableMap<string, unknown> = observable.map({}, { deep: false })
  readonly unread = makeUnreadTexts()
  /** Which checks the user has had the chance to pass. */
  readonly #left = observable.set<string>()
  readonly #refusals = observable.map<string, string>()
  private hasTried = false
  /** The state of the record over which the changes lie. */
  private base: M['attributes']
  #mark?: string | null
  /** The last save, when its answer was lost: nobody knows whether it has arrived. */
  #lost: { copy: M; options: SyncOptions } | null = null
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
    this.draft = record.clone()
    this.draft.collection = record.collection
    this.base = this.draft.toJSON()
    makeObservable<this, 'hasTried' | 'base' | 'unsaved'>(this, {
      isSaving: observableRef,
      hasTried: observableRef,
      base: observableRef,
      // Compared, so that a typed letter redraws only its own field.
      problems: computedStruct,
      missing: computedStruct,
      unsaved: computedStruct,
    })
  }

  /** The paths of what this user has changed and not saved yet. */
  get changes(): string[] {
    this.#shown.reportObserved()
    return this.unsaved
  }

  get hasChanges() {
    return this.changes.length > 0
  }

  private get unsaved(): string[] {
    return [...new Set([...changedPaths(this.base, this.draft.toJSON()), ...this.unread.keys()])]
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

  /** What can't be saved so, by path: the record's own checks once their field was left, and the back end's refusals. */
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

  /** Nobody is told of what they had no chance yet to fill in. */
  #isDue = ([path]: readonly [path: string, result: unknown]) => this.hasTried || this.#left.has(path)

  #atFields<T>(checks: [name: string, result: T][]) {
    const { checkedFields = {} } = this.options
    return checks.map(([name, result]) => [checkedFields[name] ?? name, result] as const)
  }

  /** What the organisation wants filled in; it can be saved without. */
  get missing(): Record<string, string> {
    const { draft } = this as unknown as { draft: M & Partial<HasImportantFields> }
    const fields = this.#atFields(Object.entries(draft.validateImportantFields?.().invalidFields ?? {}))
    const due = draft.isNew() ? fields.filter(this.#isDue) : fields
    return Object.fromEntries(
      due.map(([path, { message }]) => [path, message ?? t('validation.important field empty')]),
    )
  }

  /** For a `TextInput` or `Textarea`. An emptied field that held nothing before holds nothing again. */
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

  /** For a field that hands over its value: dates, selects, token inputs. */
  field<P extends Path<M['attributes']>>(path: P, options?: FieldOptions) {
    return {
      ...this.#common(path, options),
      value: this.get(path),
      onChange: (value: PathValue<M['attributes'], P>) => this.set(path, value),
    }
  }

  /** For a `DateField`, where the record holds an instant of the day. */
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

  /** For an `Input.Wrapper` around what is no single input. */
  wrapper<P extends Path<M['attributes']>>(path: P, options?: FieldOptions) {
    const { onBlur, ...props } = this.#common(path, options)
    return { ...props, tabIndex: -1 }
  }

  /** For a `Checkbox` or `Switch`. */
  tick<P extends Path<M['attributes']>>(path: P) {
    const { 'data-path': dataPath, error } = this.#common(path)
    return {
      'data-path': dataPath,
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
      inputWrapperOrder: ['label', 'input', 'error', 'description'] as const satisfies string[] as (
        'label' | 'input' | 'error' | 'description'
      )[],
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

  /** Answers false when there is something to put right first; the fields then say what. */
  save = async (): Promise<boolean> => {
    if (this.isSaving) return false
    runInAction(() => {
      this.isSaving = true
      this.hasTried = true
      this.#refusals.clear()
    })
    try {
      if (this.#isHeldUp()) return false
      await this.#repeatLost()
      if (this.#isThere) return !this.unsaved.length || (await this.#sendOverPresent())
      await this.#send(this.#copy(), {})
      return true
    } catch (error) {
      if (!this.#placeRefusals(error)) throw error
      return false
    } finally {
      runInAction(() => (this.isSaving = false))
    }
  }

  get #isThere() {
    return this.options.isKnown || !this.draft.isNew()
  }

  /** It goes out again as it was, since the back end does it once. What was changed since follows. */
  async #repeatLost() {
    if (!this.#lost) return
    const { copy, options } = this.#lost
    // Another back end would do it once more, and take back what colleagues have saved since.
    if (this.#isThere && !isPropertyEnabled(EPropertyKnowsContract)) return
    await this.#send(copy.clone(), options).catch((error: unknown) => {
      // Refused, it had not arrived, and what stands here now may be right.
      if (this.#lost || !(error instanceof RequestError)) throw error
    })
  }

  #sendOverPresent = () =>
    saveOverNewest(async (markOf) => {
      this.#putOver(await this.#readAfresh())
      if (this.#isHeldUp()) return false
      await this.#send(this.#copy(), { since: this.base, over: markOf(this.base, this.#mark) })
      return true
    })

  #isHeldUp() {
    return Object.keys(this.problems).length > 0 || this.conflicts.size > 0
  }

  async #readAfresh(): Promise<M['attributes']> {
    const present = await this.#readPresent().catch((error: unknown) => {
      if (!isNotThere(error)) throw error
    })
    if (present) return present
    throw new ValidationError({}, t('form.colleague deleted'))
  }

  #fetch = () => {
    const copy = this.record.clone()
    copy.collection = this.record.collection
    return copy.fetch()
  }

  async #readPresent() {
    const present = await (this.options.read ?? this.#fetch)()
    if (!(present instanceof Model)) return present
    this.#mark = present.mark
    return present.toJSON() as M['attributes']
  }

  /** What a record holds for one save alone, such as a new PIN, goes with it. */
  #take(merged: M['attributes']) {
    for (const name of Object.keys(this.draft.attributes as object))
      if (!(name in merged)) this.draft.unset(name)
    this.draft.set(merged as never)
  }

  /** Puts the changes over a newer state of the record. What others have changed elsewhere just appears. */
  #putOver(theirs: M['attributes']) {
    const { merged, conflicts } = mergeChanges(this.base, this.draft.toJSON() as M['attributes'], theirs)
    runInAction(() => {
      this.base = theirs
      this.#take(merged)
      this.record.set(theirs as never, { fromBackend: true })
      for (const { path, theirs: value } of conflicts) this.conflicts.set(path, value)
    })
  }

  #copy() {
    const copy = this.draft.clone()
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
      // Had the back end stored it, it would have answered as the first time instead of failing over it again.
      const hasFailedAgain = given.once && error instanceof RequestError && error.status === 500
      this.#lost = isUnclear(error) && !hasFailedAgain ? { copy: before, options } : null
      throw error
    }
    this.#lost = null
    const stored = copy.toJSON() as M['attributes']
    runInAction(() => {
      // What was typed meanwhile lies over the answer.
      const { merged } = mergeChanges(sent, this.draft.toJSON() as M['attributes'], stored)
      this.base = stored
      this.#take(merged)
      this.record.set(stored as never, { fromBackend: true })
      this.hasTried = false
      this.#left.clear()
    })
  }

  /** Puts each reason of a refusal beside its field; false when one of them has none. */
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

  /** As long as the form is on the screen, leaving it with changes is asked about. */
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
    if (!this.#lost) return
    if (!this.draft.isNew()) this.#showStored().catch(() => undefined)
    // What lies behind shows it only once this has gone.
    else queueMicrotask(() => vent.fire('request:unclear'))
  }

  /** Who gives up after a save without an answer sees what counts now. */
  async #showStored() {
    const stored = await this.#readAfresh()
    this.record.set(stored as never, { fromBackend: true })
  }
}
