import { autorun, makeAutoObservable, runInAction } from 'mobx'
import { now, startTimer, stopTimer } from '../../common/clock'
import { TIME_MINUTE, TIME_SECOND } from '../../common/constants'
import { saveErrorLines } from '../../common/errors'
import { pageEvents } from '../../common/events'
import { getPropertyValue } from '../../common/properties'
import { EPropertyNotificationPollCycleSec } from '../../common/propertyNames'
import { vl } from '../../common/vl'
import { NotificationCollection, type Notification } from '../../model/notification/Notification'
import {
  NotificationAckCollection,
  NotificationViewedCollection,
} from '../../model/notification/NotificationRequests'
import { keepDoubleTap } from '../../ui/doubleTap'

declare module '../../common/events' {
  interface PageEvents {
    'global:notificationschange': [change: { amount: number }]
  }
}

const defaultPollCycleSec = 30
/** After this long the whole list is loaded, not only newer ones, to remove those that colleagues have dismissed. */
const longestPartial = 2 * TIME_MINUTE

function getPollCycle() {
  const seconds = Number(getPropertyValue(EPropertyNotificationPollCycleSec))
  return (seconds > 0 ? seconds : defaultPollCycleSec) * TIME_SECOND
}

/**
 * The office's notifications: one store for the flag, its list and the page title. It keeps asking the back end, even
 * while the window is in the background, and changes nothing that the back end hasn't accepted.
 */
export class NotificationCentre {
  isOpen = false
  /** Why the last action on the whole list failed. */
  failure: string[] = []
  /** Why there is no list yet, or no newer one. */
  loadError: unknown = undefined
  private isRunning = false
  /** The next request asks for the whole list. */
  private wantsAll = false
  private timer: unknown = null
  private request: AbortController | null = null
  private lastMarkAsViewedIds: number[] = []
  /** Dismissed notifications, which a late answer must not bring back. */
  private readonly dismissed = new Set<number>()

  constructor() {
    makeAutoObservable<this, 'timer' | 'request' | 'dismissed'>(this, {
      timer: false,
      request: false,
      dismissed: false,
    })
  }

  get notifications(): readonly Notification[] {
    return vl.notificationCollection?.models ?? []
  }

  get isLoaded() {
    return vl.notificationCollection?.fetchTime != null
  }

  get hasNew() {
    return this.notifications.some((notification) => notification.get('viewed') === false)
  }

  get carerLate() {
    return this.notifications.filter((notification) => notification.get('type') === 'VISIT_LATE')
  }

  /** Starts asking the back end, and keeps the page title up to date. The returned function stops both. */
  start() {
    this.isRunning = true
    const stopTelling = autorun(() =>
      pageEvents.fire('global:notificationschange', { amount: this.notifications.length }),
    )
    void this.poll()
    // Nothing could be loaded while the sign-in covered the page.
    const stopFollowingSignIns = pageEvents.on('login', () => void this.refresh())
    return () => {
      this.isRunning = false
      stopTelling()
      stopFollowingSignIns()
      this.request?.abort()
      stopTimer(this.timer)
    }
  }

  /** Loads the whole list at once, so that users who return to the window see the current state. */
  refresh() {
    this.wantsAll = true
    return this.poll()
  }

  /** Sends one request at a time. The next one follows some time after the answer. */
  private async poll() {
    stopTimer(this.timer)
    this.request?.abort()
    const request = (this.request = new AbortController())
    try {
      await this.load(request.signal)
    } catch (error) {
      // The next request may succeed.
      if (!request.signal.aborted) runInAction(() => (this.loadError = error))
    }
    if (request === this.request && this.isRunning)
      this.timer = startTimer(() => void this.poll(), getPollCycle())
  }

  private async load(signal: AbortSignal) {
    const list = vl.notificationCollection
    if (!list) return
    // An open list doesn't change while the user reads it, except for new alarms.
    const isFrozen = this.isOpen && this.isLoaded
    const isOld = list.fetchTime === null || now() - list.fetchTime > longestPartial
    const isWhole = !isFrozen && (this.wantsAll || isOld)
    const lastId = isWhole ? undefined : Math.max(0, ...list.map(({ id }) => id!))
    const answer = await new NotificationCollection([], { lastId }).fetch({
      signal,
      timeout: defaultPollCycleSec * TIME_SECOND,
    })
    // The user has signed out, or a newer request is running.
    if (signal.aborted || list !== vl.notificationCollection) return
    const records = answer.models
      .filter((one) => !this.dismissed.has(one.id!) && (!isFrozen || one.isAlarm()))
      .map((one) => one.toJSON())
    runInAction(() => {
      this.loadError = undefined
      if (isWhole) {
        list.set(records, { fromBackend: true })
        list.markFetched()
        this.wantsAll = false
      } else list.add(records, { merge: true, fromBackend: true })
    })
  }

  setOpen(isOpen: boolean) {
    if (isOpen === this.isOpen) return
    this.isOpen = isOpen
    this.failure = []
    if (isOpen) void this.viewed()
    else {
      this.markLastViewed()
      // Load what the open list has kept out.
      void this.refresh()
    }
  }

  /** Marks new notifications as seen when the panel is opened. */
  private async viewed() {
    if (!this.isLoaded) return
    // Replaces a running request, whose answer would change the list.
    void this.poll()
    const fresh = this.notifications.filter((notification) => notification.get('viewed') === false)
    this.lastMarkAsViewedIds = fresh.map(({ id }) => id!)
    if (!fresh.length) return
    await this.attempt(() =>
      new NotificationViewedCollection(this.lastMarkAsViewedIds.map((id) => ({ id }))).save(),
    )
  }

  /** Removes the marks of new rows once the panel is closed. Until then the rows keep them. */
  private markLastViewed() {
    for (const id of this.lastMarkAsViewedIds) vl.notificationCollection?.get(id)?.set('viewed', true)
    this.lastMarkAsViewedIds = []
  }

  /** Accepts a notification. If the back end refuses, this throws, and the notification stays as it was. */
  async accept(notification: Notification) {
    await notification.save({ status: 'OK', ackNote: '', ackUser: vl.user.id }, { wait: true })
    this.remove([notification])
  }

  /** Accepts all notifications of late carers that the user has seen, and none that has come since. */
  async dismissCarerNotifications() {
    const timestamp = Math.max(
      ...this.carerLate.map((notification) => notification.get('revision')?.timestamp ?? 0),
    )
    const accepted = await new NotificationAckCollection({ timestamp }).save()
    const ids = new Set(accepted.map(({ id }) => id))
    this.remove(this.notifications.filter(({ id }) => ids.has(id!)))
  }

  private remove(notifications: Notification[]) {
    // The next row moves under the finger, where a double tap must not dismiss it too.
    keepDoubleTap()
    for (const { id } of notifications) this.dismissed.add(id!)
    vl.notificationCollection?.remove(notifications)
  }

  private async attempt(act: () => Promise<unknown>) {
    try {
      await act()
      runInAction(() => (this.failure = []))
    } catch (error) {
      runInAction(() => (this.failure = saveErrorLines(error)))
    }
  }
}
