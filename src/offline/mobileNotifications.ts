import { now } from '../common/clock'
import { TIME_MINUTE } from '../common/constants'
import { getDateStart } from '../common/dates'
import { vent } from '../common/events'
import { getPropertyCsvValues, wholeNumber } from '../common/properties'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { Visit } from '../model/visit/Visit'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { shellNotifications, type LocalNotification } from '../platform/localNotifications'
import { createPageNotifications } from './pageNotifications'
import { pouchManager } from './theCache'

/** @public */
export const ENotificationStartPropKey = 'mobileNotificationVisitStartMomentsMin',
  ENotificationEndPropKey = 'mobileNotificationVisitEndMomentsMin',
  ENotificationTypeVisitStart = 'NOTIFICATION_VISIT_START',
  ENotificationTypeVisitEnd = 'NOTIFICATION_VISIT_END'

type NotificationType = typeof ENotificationTypeVisitStart | typeof ENotificationTypeVisitEnd

/** A reminder that has been handed to the phone. */
interface Scheduled {
  visitId: number
  visitRevisionTimestamp: number | null | undefined
  scheduled: number
  type: NotificationType
}

const storedKey = 'vlNotificationList'
const notifications = shellNotifications() ?? createPageNotifications()

function readList(): Record<string, Scheduled> {
  const stored = localStorage.getItem(storedKey)
  return stored && stored !== 'undefined' ? (JSON.parse(stored) as Record<string, Scheduled>) : {}
}

const writeList = (list: Record<string, Scheduled>) => localStorage.setItem(storedKey, JSON.stringify(list))

function cancelWhere(isOver: (entry: Scheduled) => boolean) {
  const entries = Object.entries(readList())
  for (const [id, entry] of entries) if (isOver(entry)) notifications.cancel(Number(id))
  writeList(Object.fromEntries(entries.filter(([, entry]) => !isOver(entry))))
}

/** When to remind the carer, in minutes from the planned time, as set by the organisation. */
const offsets = (property: string) =>
  getPropertyCsvValues(property)
    .map(wholeNumber)
    .filter((minutes) => minutes !== null)

function textFor(type: NotificationType, planned: number, moment: number) {
  const isStart = type === ENotificationTypeVisitStart
  if (moment < planned - TIME_MINUTE) {
    const count = Math.round((planned - moment) / TIME_MINUTE)
    return t(isStart ? 'notifications.mobile.visit starting' : 'notifications.mobile.visit ending', { count })
  }
  if (moment >= planned + TIME_MINUTE)
    return t(isStart ? 'notifications.mobile.visit overdue' : 'notifications.mobile.visit end overdue')
  return t(isStart ? 'notifications.mobile.visit starting now' : 'notifications.mobile.visit ending now')
}

/** The reminders that a visit needs. Those that no longer apply are cancelled. */
function remindersOf(visit: Visit) {
  const cancel = (type?: NotificationType) =>
    cancelWhere((entry) => entry.visitId === visit.id && (!type || entry.type === type))
  const start = visit.getPlannedStartTime()
  const end = visit.getPlannedEndTime()
  if (!visit.allocatedToUser(vl.user.id ?? undefined)) cancel()
  else if (visit.isToday() && visit.isClientVisit() && start && end) {
    const remind = (type: NotificationType, planned: number, property: string) =>
      offsets(property).map((offset) => ({ type, planned, start, moment: planned + offset * TIME_MINUTE }))
    if (visit.isNotStarted()) {
      cancel(ENotificationTypeVisitEnd)
      return remind(ENotificationTypeVisitStart, start, ENotificationStartPropKey)
    }
    if (visit.isStarted()) {
      cancel(ENotificationTypeVisitStart)
      return remind(ENotificationTypeVisitEnd, end, ENotificationEndPropKey)
    }
    cancel()
  }
  return []
}

function schedule(visits: Visit[]) {
  const added: LocalNotification[] = []
  const changed: LocalNotification[] = []
  for (const visit of visits) {
    const reminders = remindersOf(visit)
    const list = readList()
    const visitId = visit.id!
    const visitRevisionTimestamp = visit.get('revisionTimestamp')
    for (const { type, planned, start, moment } of reminders) {
      const isStart = type === ENotificationTypeVisitStart
      // Only the end of a large id: otherwise the number would lose the digits that tell the visit's reminders apart.
      const id = ((visitId % 1e9) * 100_000 + (start - moment) / TIME_MINUTE) * 10 + (isStart ? 1 : 0)
      const known = list[id]
      if (known && known.visitRevisionTimestamp === visitRevisionTimestamp) continue
      list[id] = { visitId, visitRevisionTimestamp, scheduled: moment, type }
      ;(known ? changed : added).push({
        id,
        text: textFor(type, planned, moment),
        at: moment,
        smallIcon: 'res://icon_round',
        ongoing: true,
        data: JSON.stringify({ visit: visit.toJSON() }),
      })
    }
    writeList(list)
  }
  notifications.schedule(added)
  notifications.update(changed)
}

/** Reminds the signed-in carer of today's visits: before and after their start, and around their end. @public */
export function tryScheduleNotifications(visits: Visit[]) {
  if (!vl.phoneApp) return
  removeAllOldNotifications()
  schedule(visits)
}

export const tryScheduleNotification = (visit: Visit) => tryScheduleNotifications([visit])

/** @public */
export function removeNotificationsForVisitId(visitId: number | string) {
  if (vl.phoneApp) cancelWhere((entry) => entry.visitId === Number(visitId))
}

/** @public */
export function removeAllOldNotifications() {
  const today = getDateStart(now()).getTime()
  cancelWhere(({ scheduled }) => scheduled < today)
}

/** @public */
export const removeAllNotifications = () => cancelWhere(() => true)

/** Updates the visit's other reminders, because the visit may have changed since this one was created. */
async function follow({ data }: LocalNotification) {
  try {
    const { visit } = JSON.parse(data) as { visit?: Partial<VisitRecord> }
    if (!visit?.id) return
    const cached = await (await pouchManager.getDB()).get<VisitRecord>(`visits/${visit.id}`)
    tryScheduleNotification(new Visit(cached))
  } catch {
    // The visit is no longer on this device.
  }
}

if (vl.phoneApp) notifications.onTrigger((notification) => void follow(notification))
vent.on('login', (change?: { userChanged?: boolean }) => {
  if (change?.userChanged) removeAllNotifications()
})
