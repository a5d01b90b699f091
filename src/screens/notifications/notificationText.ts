import {
  getDateString,
  getModelDateString,
  getShortDateShortTimeString,
  getShortDateString,
  getShortTimeString,
  translateInTime,
  onCompanyClock,
} from '../../common/dates'
import { getPropertyIntValue } from '../../common/properties'
import {
  ESettingsCertificationExpiryDateKey,
  ESettingsServiceEndingDateKey,
} from '../../common/propertyNames'
import { t, type TextKey, type Values } from '../../common/texts'
import type { NotificationRecord } from '../../model/notification/NotificationRecord'
import { cancellationReasons } from '../../model/visit/VisitRecord'
import { getVisitCancellationReasonString } from '../../model/visit/visitTexts'
import { mapAddress } from '../../platform/maps'

/** The names of those concerned, without people who can't be found. */
export interface Names {
  carer?: string
  client?: string
  serviceEnd?: number | null
  certification?: string | null
}

export interface NotificationText {
  /** Either one of the app's texts with its `values`, or the `plain` text of an outside system. */
  text?: TextKey
  plain?: string
  values?: Values
  /** The addresses to which the tagged parts of the text link. */
  links?: Record<string, string | undefined>
}

const longestOutsideText = 250
const missing = '-'

const moment = (time: number | null | undefined) => (time ? getShortDateShortTimeString(time) : missing)
const day = (note: string | null) => (Number(note) ? getShortDateString(Number(note)) : missing)
const inTime = (property: string) => translateInTime(getPropertyIntValue(property) ?? 30)

interface EmergencyMessage {
  latitude?: number
  longitude?: number
  timestamp?: number
}

function readRecord<T extends object>(text: string | null): Partial<T> {
  try {
    return (JSON.parse(text ?? '') as T | null) ?? {}
  } catch {
    return {}
  }
}

function readEmergency(noteDesc: string | null): { values: Values; place?: string } {
  const { latitude, longitude, timestamp } = readRecord<EmergencyMessage>(noteDesc)
  const time = moment(timestamp)
  // An unknown place is sent as 0 and 0.
  if (!latitude && !longitude) return { values: { time, lat: missing, lngt: missing } }
  const query = encodeURIComponent(`${latitude},${longitude}`)
  return { values: { time, lat: latitude, lngt: longitude }, place: mapAddress(`q=${query}`, false) }
}

/** Whether a carer cancelled a visit that was no longer theirs. Other back ends may write anything into the note. */
const isLateCancellation = ({ note, relatesToVisit }: NotificationRecord) =>
  relatesToVisit?.status !== 'CANCELLED' && cancellationReasons.some((reason) => reason === note)

/** The text of a notification, one or two sentences long. */
export function getNotificationText(notification: NotificationRecord, names: Names): NotificationText {
  const { type, note, noteDesc, relatesToNurse, relatesToClient, relatesToVisit, revision } = notification
  const values: Values = {
    carerName: names.carer || missing,
    clientName: names.client || missing,
    startTime: moment(relatesToVisit?.plannedStartTime),
    endTime: getShortTimeString(relatesToVisit?.plannedEndTime, missing),
  }
  // Don't link to people who can't be found.
  const client = names.client && `#people/clients/${relatesToClient}`
  const links = {
    carer: names.carer && `#people/carers/${relatesToNurse}`,
    client,
    visit: `#people/clients/${relatesToClient}/visit/${relatesToVisit?.id}`,
    plan: client && `${client}/careplan`,
    report: '#reports/compliances',
    board: `#${getNotificationRoute(notification)}`,
  }
  const say = (text: TextKey, more: Values = {}) => ({ text, values: { ...values, ...more }, links })

  switch (type) {
    case 'VISIT_LATE':
      return say('notifications.carer is late')
    case 'VISIT_NOTE':
      if (isLateCancellation(notification)) {
        const told = [getVisitCancellationReasonString(note), noteDesc?.slice(0, longestOutsideText)]
        return say('notifications.late cancellation', { reason: told.filter(Boolean).join(': ') })
      }
      if (note === 'HOURS_NOT_COUNTED') {
        const { startTime, endTime } = readRecord<{ startTime: number; endTime: number }>(noteDesc)
        const hours = `${moment(startTime)} - ${getShortTimeString(endTime, missing)}`
        return say('notifications.hours not counted', { hours })
      }
      return say(
        relatesToVisit?.status === 'CANCELLED'
          ? 'notifications.visit cancelled'
          : 'notifications.carer notified',
      )
    case 'BED_MONITOR_ALERT':
      return say('notifications.bed monitor alert', { at: moment(revision?.timestamp) })
    case 'ORVELA_NOTIFICATION':
      return { plain: `${values.clientName}: ${noteDesc ?? ''}` }
    case 'CERTIFICATION_EXPIRING':
      return relatesToNurse
        ? say('notifications.certification expiring alert', {
            complianceName: names.certification || missing,
          })
        : say('notifications.certifications expiring alert', {
            inTime: inTime(ESettingsCertificationExpiryDateKey),
          })
    case 'SERVICE_ENDING':
      return say('notifications.service ending alert', {
        inTime: names.serviceEnd
          ? t('notifications.in time.on', { day: getDateString(onCompanyClock(names.serviceEnd)) })
          : inTime(ESettingsServiceEndingDateKey),
      })
    case 'EMERGENCY_MESSAGE': {
      const { values: told, place } = readEmergency(noteDesc)
      return { ...say('notifications.emergency message alert', told), links: { ...links, place } }
    }
    case 'VISIT_WRONG_LOCATION':
      return say('notifications.wrong location.either')
    case 'VISIT_CHECK_IN_LOCATION_WRONG':
      return say('notifications.wrong location.check in')
    case 'VISIT_CHECK_OUT_LOCATION_WRONG':
      return say('notifications.wrong location.check out')
    case 'VISIT_MISSING_LOCATION':
      return say('notifications.wrong location.missing')
    case 'EFFICA_NOTIFICATION':
      return { plain: `${note ?? ''}; ${(noteDesc ?? '').slice(0, longestOutsideText)}` }
    case 'ADD_NOTE':
      return say('notifications.client note')
    case 'CAREPLAN_REVIEW_DUE':
      return say('notifications.care plan review due', { dueDate: day(note) })
    case 'AUTOMATED_OPTIMIZATION_RUN':
      return say('notifications.visit planning optimization', { timestampShort: day(note) })
    default:
      // Another back end may know more kinds than this app.
      return (type satisfies never, {})
  }
}

/** The address of what a notification is about, if there is one. */
export function getNotificationRoute({
  type,
  note,
  relatesToClient,
  relatesToVisit,
}: NotificationRecord): string | undefined {
  switch (type) {
    case 'VISIT_LATE':
    case 'VISIT_NOTE':
      return `people/clients/${relatesToClient}/visit/${relatesToVisit?.id}`
    case 'VISIT_WRONG_LOCATION':
    case 'VISIT_CHECK_IN_LOCATION_WRONG':
    case 'VISIT_CHECK_OUT_LOCATION_WRONG':
    case 'VISIT_MISSING_LOCATION':
      return `map/visit/${relatesToVisit?.id}`
    case 'ADD_NOTE':
      return `people/clients/${relatesToClient}`
    case 'CAREPLAN_REVIEW_DUE':
      return `people/clients/${relatesToClient}/careplan`
    case 'AUTOMATED_OPTIMIZATION_RUN':
      return `visits/${getModelDateString(Number(note))}`
    case 'EMERGENCY_MESSAGE':
    case 'BED_MONITOR_ALERT':
    case 'CERTIFICATION_EXPIRING':
    case 'SERVICE_ENDING':
    case 'ORVELA_NOTIFICATION':
    case 'EFFICA_NOTIFICATION':
      return undefined
    default:
      return (type satisfies never, undefined)
  }
}
