import { TIME_MINUTE } from '../../common/constants'
import { getShortTimeString, getShortTimeStringFromTimestamp } from '../../common/dates'
import { sameId } from '../../common/sameId'
import { compareArrays } from '../../common/strings'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { getCustomAddressName } from '../address/getCustomAddressName'
import { getInvoiceContactName } from './VisitContent'
import type { VisitPlan } from './VisitPlan'
import type { RecurrenceInfoRecord, RecurrenceRecord, TaskTypeRecord } from './VisitRecord'

/** A value in which a visit differs from its series, as text. */
interface LocalModification {
  key: string
  local: string
  original: string
}

/** The differences between a visit and its series. Empty if the visit has no series. */
export function getLocalModifications(visit: VisitPlan): LocalModification[] {
  const info = visit.getRecurrenceInfo()
  const series = info?.recurrence
  if (series?.id == null) return []

  const rows: LocalModification[] = []
  const compare = (key: string, local: string, original: string, isSame = local === original) => {
    if (!isSame) rows.push({ key, local, original })
  }
  const compareMinutes = (key: string, local: number, original: number) =>
    compare(key, minutesInWords(local), minutesInWords(original), local === original)
  const compareIds = (key: string, local: Ids, original: Ids, name: (id: number) => Name) =>
    compare(key, namesOf(local, name), namesOf(original, name), compareArrays(local ?? [], original ?? []))

  const duration = visit.getDuration()
  compareMinutes(t('form.schedule.duration'), duration, series.duration)
  compare(
    t('visits.planned time'),
    getShortTimeString(info.slotStartTime, '-'),
    getShortTimeString(series.slotStartTime, '-'),
  )
  compareMinutes(
    t('form.schedule.flexible start'),
    slotMinutes(info) - duration,
    slotMinutes(series) - series.duration,
  )
  compare(t('form.schedule.description'), visit.getDescription() || '-', series.description || '-')
  compareIds(t('services.services'), visit.get('services'), series.services, (id) =>
    vl.serviceCollection?.get(id)?.getLocalizedName(),
  )
  compareIds(
    t('nurses.certifications.required certification'),
    visit.get('requiredCompliances'),
    series.requiredCompliances,
    (id) => vl.compliancesCollection?.get(id)?.getName(),
  )
  compare(
    t('visits.preferred carer'),
    carerName(info.preferredCarerId),
    carerName(series.preferredCarerId),
    sameId(info.preferredCarerId, series.preferredCarerId),
  )
  compare(
    t('form.schedule.required users'),
    String(visit.getRequiredUsers() || '-'),
    String(series.requiredUsers || '-'),
  )
  compare(
    t('form.schedule.invoice contact'),
    visit.getInvoiceContactName(),
    getInvoiceContactName(series.serviceFormId),
  )
  compare(
    t('form.schedule.visit type'),
    visit.getVisitTypeName(),
    vl.settings().getVisitTypeNameById(series.visitTypeId),
  )
  compare(t('form.schedule.visit location'), placeName(visit.getTaskType()), placeName(series.taskType))
  return rows
}

type Ids = number[] | null | undefined
type Name = string | null | undefined

const minutesInWords = (minutes: number) => getShortTimeStringFromTimestamp(minutes * TIME_MINUTE, true)

const slotMinutes = ({ slotStartTime, slotEndTime }: RecurrenceInfoRecord | RecurrenceRecord) =>
  ((slotEndTime ?? 0) - (slotStartTime ?? 0)) / TIME_MINUTE

const namesOf = (ids: Ids, name: (id: number) => Name) =>
  (ids ?? []).map((id) => name(id) || '-').join(', ') || '-'

const carerName = (id: number | null | undefined) => vl.nurseCollection?.get(id)?.getFullName() || '-'

const placeName = (taskType: TaskTypeRecord | undefined) => {
  const id = taskType?.visitPlannedLocation?.id
  return id ? getCustomAddressName(id) : t('form.schedule.locations.client address')
}
