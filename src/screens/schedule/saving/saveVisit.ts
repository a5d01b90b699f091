import { compareStructural } from 'mobx'
import { getDayAfter, getShortDateShortTimeString } from '../../../common/dates'
import { isNotThere } from '../../../common/errors'
import { RequestError } from '../../../common/http'
import { t } from '../../../common/texts'
import { ValidationError } from '../../../common/validationTexts'
import { vl } from '../../../common/vl'
import { readPath } from '../../../model/paths'
import { Task } from '../../../model/visit/Task'
import { Visit, type VisitOptions } from '../../../model/visit/Visit'
import { VisitClientCollectionV2 } from '../../../model/visit/VisitClientCollectionV2'
import { parseStoredVisits } from '../../../model/visit/visitAnswers'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { ask } from '../../../ui/dialog'
import { mergeChanges } from '../../../ui/form/mergeChanges'
import { askAboutSeries } from './ClientScheduleModal'

interface SaveOptions {
  /** The visit as the user saw it: what differs from it is the user's change. */
  base: Partial<VisitRecord>
  /** The user has already said that the change is for this visit alone. */
  onlyThis?: boolean
  /** The change only gives the visit to a carer. It is for this visit alone. */
  allocates?: boolean
}

/** A colleague has changed the same thing meanwhile. Nothing was saved; the text can be shown as it is. */
export class OvertakenError extends ValidationError {
  constructor(
    /** The visit as it is stored now; null when it is no longer planned. */
    readonly visit: Visit | null,
    text: string,
  ) {
    super({}, text)
  }
}

/**
 * Saves a quick change to a visit or carer task: moved, resized, given to a carer, cancelled. Sends the copy, never the shared
 * record. Only what differs from `base` is applied to the visit as it is stored now. If a colleague has changed its time or
 * carers meanwhile, the change is refused (`OvertakenError`), since it was meant for another situation. Resolves with the visit
 * as stored, or with null when the user closed the question about its series.
 */
export async function saveVisit(
  copy: Visit,
  { base, onlyThis, allocates }: SaveOptions,
): Promise<Visit | null> {
  const send = allocates ? allocateVisit : sendVisit
  const sendOver = (stored: Visit) => send(putOver(copy, base, stored), { onlyThis, since: stored.toJSON() })
  try {
    return await (copy.isNew() ? send(copy, { onlyThis }) : sendOver(await readVisit(copy)))
  } catch (error) {
    if (isNotThere(error)) throw new OvertakenError(null, t('form.schedule.no longer planned'))
    const stored = storedMeanwhile(error)
    if (!stored) throw error
    return sendOver(stored)
  }
}

/** The visit as the back end has it now. */
export async function readVisit({ id }: Pick<Visit, 'id'>) {
  return new Visit({ id }).fetch()
}

/**
 * The current state of a visit that was loaded a while ago; null when it is no longer planned for its day. A new visit is
 * returned as it is.
 */
export async function readAfresh(visit: Visit): Promise<Visit | null> {
  try {
    if (visit.id !== null) return await readVisit(visit)
  } catch (error) {
    if (isNotThere(error)) return null
    throw error
  }
  const { recurrenceId, origSlotStart } = visit.getRecurrenceInfo()
  if (recurrenceId == null || origSlotStart === null) return visit
  // An occurrence that was never stored is found by its day. The search is wide, since its nights may have moved past midnight,
  // even twice.
  const visits = await new VisitClientCollectionV2([], {
    clientId: visit.getClientId()!,
    startTime: getDayAfter(origSlotStart, -2),
    endTime: getDayAfter(origSlotStart, 3),
    includeServiceValues: true,
  }).fetch()
  return visits.find((one) => one.matchesToVisit(visit)) ?? null
}

/** The current state of an occurrence without an id, when somebody else has stored it or changed its whole series. */
export function storedMeanwhile(error: unknown) {
  const [stored] = parseStoredVisits(error, [2030])
  return stored && new Visit(stored)
}

const planned = [
  'nurse_id',
  'additionalUsers',
  'plannedStartTime',
  'plannedEndTime',
  'recurrenceInfo.slotStartTime',
  'recurrenceInfo.slotEndTime',
]
const changesPlan = (before: unknown, now: unknown) =>
  planned.some((path) => !compareStructural(readPath(before, path), readPath(now, path)))

function putOver(copy: Visit, seen: Partial<VisitRecord>, stored: Visit) {
  const base = new Visit(seen).toJSON()
  const [mine, theirs] = [copy.toJSON(), stored.toJSON()]
  const { merged, conflicts } = mergeChanges(base, mine, theirs)
  if (conflicts.some(({ path }) => path === 'status') && !stored.isNotStarted() && !stored.isCancelled())
    throw new OvertakenError(stored, t('errors.2008'))
  const isOtherPlan = changesPlan(base, mine) && changesPlan(base, theirs) && changesPlan(mine, theirs)
  if (conflicts.length || isOtherPlan) throw new OvertakenError(stored, overtakenText(stored))
  return new Visit(merged)
}

function overtakenText(stored: Visit) {
  const carer = vl.nurseCollection?.findDistinctName(stored.getCarerId())
  const start = stored.getStartTime()
  const time = start ? getShortDateShortTimeString(start) : '-'
  return t('form.schedule.changed meanwhile', { time, carer: carer ?? t('visits.status unassigned') })
}

interface SendOptions extends Pick<VisitOptions, 'onlyThis' | 'allFollowing' | 'since' | 'once' | 'over'> {
  /** Whether the user is still there. Somebody who has left the editor without saving isn't asked about the series. */
  isHere?: () => boolean
}

/**
 * Sends a visit, or with `since` only its changes. When the back end asks how far the change reaches in its series, the user is
 * asked. For editors, which have read the visit themselves.
 */
export async function sendVisit(visit: Visit, { onlyThis, isHere, ...options }: SendOptions = {}) {
  const record = visit.toJSON()
  if (visit.isTask()) return new Task(record).save(null, options)
  return withSeriesQuestion(
    'save',
    visit,
    onlyThis,
    (reach) => new Visit(record).save(null, { useVersion2: true, ...options, ...reach }),
    isHere,
  )
}

async function allocateVisit(visit: Visit, { since }: Pick<VisitOptions, 'since'>) {
  await visit.allocate({ useVersion2: true, onlyThis: true, since })
  return visit
}

/**
 * Deletes a visit or carer task. Asks the user first about a single visit, and about a series when the back end demands it;
 * `onlyThis` means that the user has already answered. The visit leaves its list once it is deleted. Returns false when the user
 * closed the question.
 */
export async function deleteVisit(visit: Visit, { onlyThis }: Pick<SaveOptions, 'onlyThis'> = {}) {
  const isSingle = !visit.isNew() && !visit.isTask() && !visit.getRecurrence()?.frequency
  if (isSingle && !onlyThis) {
    return ask({
      title: t('form.schedule.delete visit'),
      text: t('form.schedule.want to delete'),
      action: t('functions.delete'),
      isDangerous: true,
      onAction: () => destroy(visit, { onlyThis: true }),
    })
  }
  const done = await withSeriesQuestion('delete', visit, onlyThis, async (reach) => {
    await destroy(visit, reach)
    return true
  })
  return done ?? false
}

/** Replaces the back end's message for a fault, which is meant for programmers. */
async function destroy(visit: Visit, reach: VisitOptions) {
  try {
    await visit.destroyV2({ wait: true, ...reach })
  } catch (error) {
    const isFault = error instanceof RequestError && error.status >= 500
    if (!isFault) throw error
    const told = new ValidationError({}, t('form.schedule.errors.delete error'))
    throw Object.assign(told, { cause: error })
  }
}

/** Sends a change. Whenever the back end answers with the question about the series, asks the user and sends again. */
async function withSeriesQuestion<T>(
  kind: 'save' | 'delete',
  visit: Visit,
  onlyThis: boolean | undefined,
  send: (reach: VisitOptions) => Promise<T>,
  isHere = () => true,
): Promise<T | null> {
  let reach: VisitOptions = onlyThis ? { onlyThis } : {}
  for (;;) {
    try {
      return await send(reach)
    } catch (error) {
      if (!(error instanceof RequestError) || error.status !== 409) throw error
      // The user has dropped the change.
      if (!isHere()) return null
      const chosen = await askAboutSeries(kind, visit, error)
      if (!chosen) return null
      reach = { [chosen]: true }
    }
  }
}
