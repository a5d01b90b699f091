import { now } from '../src/common/clock'
import { TIME_MINUTE } from '../src/common/constants'
import { linesOf } from '../src/common/joinTexts'
import type { NamedAddressRecord } from '../src/model/address/AddressRecord'
import type { Country } from '../src/model/settings/SettingsRecord'
import { firstAddressId, withAddressId } from './address'
import type { Backend } from './backend'
import { holidayTable, holidayYearTable } from './catalogueTables'
import { joinContinuedWork } from './continuedWork'
import { holidaysOf, isCountry } from './holidays'
import type { StoredCarer } from './people'
import { yearOf } from './resources/holidays'
import type { Store, Table } from './store'
import { joinContinuedSeries } from './visits/continuedSeries'
import { Series } from './visits/Series'
import { slotOn, type StoredSeries } from './visits/seriesPlan'
import { isUntouched, type StoredVisit } from './visits/Visit'
import { dayOf, offsetOf } from './zone'

/** The steps from each version of the data file to the next. Tables fill new columns by themselves. */
const updates: ((backend: Backend) => void)[] = [
  giveOfficeItsOwnId,
  ({ visits }) => joinContinuedSeries(visits),
  endNightsByTheClock,
  rememberHolidayYears,
  // Additional carers who never came had counted as knowing the client.
  ({ visits }) => visits.table.fillColumns(),
  // Archived carers had kept their working times.
  ({ people, workTime }) => {
    for (const { id, enabled } of people.carers()) if (!enabled) workTime.endFor(id!, null)
  },
  joinContinuedWork,
  // Again, because the first version had missed carers who work twice a day.
  joinContinuedWork,
  forgetCopies,
]

/** Opens a data file of this build or an earlier one. Updates are all or nothing: an interrupted one starts again. */
export function bringUpToDate(store: Store, open: () => Backend): Backend {
  const { version } = store
  if (version > updates.length) {
    throw new Error(
      'The data file belongs to a newer version of this program. Start that one, or set DATA_FILE.',
    )
  }
  const isNew = !store.all("select name from sqlite_master where name = 'settings'").length
  if (version < updates.length && !isNew) console.log('Bringing the data file up to date ..')
  return store.transaction(() => {
    const backend = open()
    for (const update of updates.slice(version)) update(backend)
    if (version < updates.length) store.version = updates.length
    return backend
  })
}

/** The office's address had the same id as the first named place, and nothing could tell them apart. */
function giveOfficeItsOwnId({ store, organisation, people, visits }: Backend) {
  const old = organisation.exists && organisation.record.companyAddress
  if (!old || !old.id || old.id >= firstAddressId) return
  const office = withAddressId({ ...old, id: null }, store)
  organisation.save({ ...organisation.record, companyAddress: office })

  const isOffice = (place?: Partial<NamedAddressRecord> | null) =>
    Boolean(place) && place!.id === old.id && place!.addressRoad === old.addressRoad
  const named = JSON.stringify(old.addressRoad)
  for (const table of [visits.series, visits.table] as Table<StoredSeries | StoredVisit>[]) {
    for (const record of table.each('instr(json, ?)', named)) {
      const { taskType } = record
      if (!isOffice(taskType?.visitPlannedLocation)) continue
      const visitPlannedLocation = { ...taskType.visitPlannedLocation!, id: office.id }
      table.update({ ...record, taskType: { ...taskType, visitPlannedLocation } })
    }
  }
  for (const account of people.accounts.each('instr(json, ?)', named)) {
    const carer = account.person as StoredCarer | null
    const place = carer?.startAddress
    // The organisation may also have a named place at the office.
    if (!isOffice(place) || place!.nameEN || place!.nameFI) continue
    people.accounts.update({ ...account, person: { ...carer!, startAddress: { ...place!, id: office.id } } })
  }
}

/** Night visits during a clock change had an end that was an hour off. An end that somebody has set stays. */
function endNightsByTheClock({ visits }: Backend) {
  for (const visit of visits.where('startsAt > ?', now())) {
    const { zone } = visits
    const { recurrenceId, origSlotStart, slotStartTime, slotEndTime, duration } = visit.recurrenceInfo
    const series = visits.series.get(recurrenceId)
    const isLongerOrShorter = offsetOf(slotStartTime, zone) !== offsetOf(slotEndTime, zone)
    if (!isLongerOrShorter || !series?.frequency || !isUntouched(visit)) continue
    const plan = new Series(series, zone).planOn(dayOf(origSlotStart, zone))
    const slot = slotOn(plan, dayOf(slotStartTime, zone), zone)
    const isAsPlanned =
      slot.slotStartTime === slotStartTime &&
      slotEndTime === slotStartTime + plan.length + plan.flexibleStart &&
      duration * TIME_MINUTE === plan.length
    if (!isAsPlanned) continue
    const { plannedStartTime, plannedEndTime } = visit
    const isWhole = plannedStartTime !== null && plannedEndTime === plannedStartTime + plan.length
    visits.table.update({
      ...visit,
      plannedEndTime: isWhole ? plannedStartTime + slot.duration * TIME_MINUTE : plannedEndTime,
      recurrenceInfo: { ...visit.recurrenceInfo, ...slot },
      revisionTimestamp: visits.nextRevision(visit),
    })
  }
}

/** A year counted as filled with its public holidays as soon as it had any holiday, even one that the organisation had added. */
function rememberHolidayYears({ store, organisation }: Backend) {
  const found = new Map<string, { country: Country; year: number; official: number }>()
  for (const { country, date } of holidayTable(store).all()) {
    if (!isCountry(country ?? '')) continue
    const day = dayOf(date, organisation.zone)
    const year = yearOf(day)
    const known = found.get(`${country} ${year}`) ?? { country: country as Country, year, official: 0 }
    if (holidaysOf(known.country, year).some((one) => one.day === day)) known.official++
    found.set(`${country} ${year}`, known)
  }
  for (const { country, year, official } of found.values())
    if (official > 1) holidayYearTable(store).insert({ country, year })
}

/** Visits used to keep what phones had sent, to find out what carers had changed. Phones now send the changes. */
function forgetCopies({ visits }: Backend) {
  interface Former {
    documented?: { by: number; at: number }
    notedBy?: number
    noteParts?: { by: number; text: string }[]
  }
  const old = ['documented', 'notedBy', 'noteParts', 'valueParts', 'corrected', 'heard', 'held', 'officeTold']
  for (const visit of visits.table.each(`instr(json, '"documented":') or instr(json, '"heard":')`)) {
    const { documented, notedBy, noteParts } = visit as Former
    const parts = noteParts ?? [{ by: notedBy ?? documented?.by, text: visit.notes }]
    const writers = parts.flatMap(({ by, text }) =>
      by === undefined ? [] : linesOf(text).map((line): [string, number] => [line, by]),
    )
    const kept = Object.entries(visit).filter(([name]) => !old.includes(name))
    visits.table.update({
      ...(Object.fromEntries(kept) as typeof visit),
      documentedAt: documented?.at,
      reportedBy: documented?.by,
      writers,
    })
  }
}
