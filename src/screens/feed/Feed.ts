import { computed, makeObservable, observableRef, runInAction } from 'mobx'
import { now } from '../../common/clock'
import { getDateStart, getDayAfter } from '../../common/dates'
import { trackFault } from '../../common/errorReports'
import { userRoleContact } from '../../common/signedIn'
import type { TextKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import type { Note } from '../../model/client/Note'
import { findFeedPages } from '../../model/message/findFeedPages'
import type { Message } from '../../model/message/Message'
import { MessageCollection } from '../../model/message/MessageCollection'
import { loadShared, type SharedList } from '../../model/sharedData'
import type { Nurse } from '../../model/user/Nurse'
import { fetchMissingPeople } from '../../model/visit/fetchMissingPeople'
import { Visit } from '../../model/visit/Visit'
import { VisitClientCollection } from '../../model/visit/VisitClientCollection'
import { VisitNurseCollection } from '../../model/visit/VisitNurseCollection'
import { mergeFeed } from './mergeFeed'
import { PagedSource, pageSize } from './PagedSource'

export type FeedEntry = { time: number } & (
  { kind: 'visit'; record: Visit } | { kind: 'message'; record: Message } | { kind: 'note'; record: Note }
)

const monthsShown = 24

/** What happened with one client or carer in the last two years. Loads more as the user reads on. */
export class Feed {
  isLoading = false
  /** Counts the loads. A slow screen can miss a change of `isLoading`, but not of this. */
  loads = 0
  failure: { text: TextKey; error: unknown } | null = null
  /** Why the last refresh failed, so that new entries may be missing. */
  refreshError: unknown = undefined
  /** Whether the people and services that the rows name are loaded. */
  hasLists = false
  readonly visits: PagedSource<Visit>
  readonly messages: PagedSource<Message>
  readonly #openedAt = now()
  readonly #range: { startTime: Date; endTime: Date }

  constructor(
    readonly subject: Client | Nurse,
    /** The visit at which the diary was opened. */
    readonly hilightVisitId?: string,
  ) {
    const startTime = getDateStart(this.#openedAt)
    startTime.setMonth(startTime.getMonth() - monthsShown)
    this.#range = { startTime, endTime: getDayAfter(this.#openedAt, 1) }
    const range = { ...this.#range, reverseSortDirection: true }
    const id = subject.id!
    const isClient = subject instanceof Client
    this.visits = new PagedSource<Visit>(
      isClient
        ? new VisitClientCollection([], { ...range, clientId: id, includeServiceValues: true })
        : new VisitNurseCollection([], { ...range, nurseId: id }),
      'plannedStartTime',
    )
    this.messages = new PagedSource<Message>(
      new MessageCollection([], { ...range, ...(isClient ? { clientId: id } : { targetUserId: id }) }),
      'timestamp',
    )
    makeObservable(this, {
      isLoading: observableRef,
      loads: observableRef,
      failure: observableRef,
      refreshError: observableRef,
      hasLists: observableRef,
      entries: computed,
    })
  }

  /** Everything since this time is loaded. */
  get #reach() {
    return Math.max(this.visits.reach, this.messages.reach)
  }

  /** Whether nothing older is left. */
  get isWhole() {
    return this.hasLists && this.#reach === -Infinity
  }

  /** What can be shown, newest first. */
  get entries(): FeedEntry[] {
    if (!this.hasLists) return []
    const { subject, visits, messages } = this
    const notes = subject instanceof Client ? subject.getNotes().models : []
    const entries: FeedEntry[] = [
      ...notes.map((record) => ({
        kind: 'note' as const,
        record,
        time: new Date(record.get('createdAt') ?? 0).getTime(),
      })),
      ...messages.list.map((record) => ({
        kind: 'message' as const,
        record,
        time: record.get('timestamp') || 0,
      })),
      ...visits.list.map((record) => ({
        kind: 'visit' as const,
        record,
        time: record.get('actualStartTime') || record.getPlannedStartTime() || 0,
      })),
    ]
    return mergeFeed(entries, this.#reach, this.#openedAt)
  }

  /** Loads the next page of the list that reaches back least. The next call repeats what failed. */
  async loadMore() {
    if (this.isLoading || this.isWhole) return
    runInAction(() => Object.assign(this, { isLoading: true, failure: null }))
    let failure: Feed['failure'] = null
    const attempt = (text: TextKey, load: Promise<unknown>) =>
      load.catch((error: unknown) => {
        trackFault(error)
        failure ??= { text, error }
      })

    if (this.#reach === Infinity) await this.#reachForVisit()
    // After a failure, only the people's names may be missing.
    const [visits, messages] = [this.visits, this.messages].map(
      ({ reach }) => reach === this.#reach && reach > -Infinity,
    )
    await Promise.all([
      this.hasLists || attempt('clients.diary.fetch failed', this.#loadLists()),
      visits && attempt('general.visits load failed', this.visits.load()),
      messages && attempt('general.messages load failed', this.messages.load()),
    ])
    this.#fetchPeople()
    runInAction(() => Object.assign(this, { isLoading: false, failure, loads: this.loads + 1 }))
  }

  /** Loads what colleagues have written and carers have done while the diary was open. */
  async refresh() {
    const [today, end] = [getDateStart(now()).getTime(), getDayAfter(now(), 1)]
    let failure: unknown
    try {
      await Promise.all([this.visits.refresh(today, end), this.messages.refresh(today, end)])
    } catch (error) {
      trackFault(error)
      failure = error
    }
    this.#fetchPeople()
    runInAction(() => (this.refreshError = failure))
  }

  #fetchPeople() {
    fetchMissingPeople(this.visits.list.map(({ attributes }) => attributes))
  }

  async #loadLists() {
    const names: SharedList[] = ['userCollection', 'nurseCollection', 'serviceCollection']
    // Contacts already have their own clients, and the phone keeps its clients elsewhere.
    if (!vl.phoneApp && !userRoleContact()) names.push('clientCollection')
    await Promise.all(names.map(loadShared))
    runInAction(() => (this.hasLists = true))
  }

  /** Makes the first load reach one page beyond the visit at which the diary was opened. */
  async #reachForVisit() {
    const { subject, hilightVisitId } = this
    if (!hilightVisitId || !(subject instanceof Client)) return
    const clientId = subject.id!
    const pages = await findFeedPages(hilightVisitId, { ...this.#range, clientId, limit: pageSize })
    if (pages) {
      this.visits.beginWith(pages.visit + 1)
      this.messages.beginWith(pages.messages + 1)
      return
    }
    // Carers also cancel visits of the coming days, which the diary doesn't list yet.
    const visit = await new Visit({ id: Number(hilightVisitId) }).fetch().catch(() => null)
    const isComing = visit?.getClientId() === clientId && (visit.getPlannedStartTime() ?? 0) > this.#openedAt
    if (isComing) this.visits.list.add(visit)
  }

  /** Adds a message that the user has just written. */
  add(message: Message) {
    this.messages.list.add(message)
  }
}
