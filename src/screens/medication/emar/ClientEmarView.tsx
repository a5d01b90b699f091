import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ApiUrls } from '../../../common/ApiUrls'
import { now } from '../../../common/clock'
import { compareCodes } from '../../../common/compareTexts'
import { getMonthEnd, getMonthStart } from '../../../common/dates'
import { request, requestList } from '../../../common/http'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { parseQueryString } from '../../../common/navigation/patterns'
import { t } from '../../../common/texts'
import { trackIntercomEvent } from '../../../common/trackIntercomEvent'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import type { AdministeredMedicine } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import { AlertArea } from '../../../ui/AlertArea'
import { Spinner } from '../../../ui/Loadable'
import { RetryButton } from '../../../ui/RetryButton'
import { useFresh } from '../../../ui/useFresh'
import { useFreshLists } from '../../../ui/useFreshLists'
import { useShared } from '../../../ui/useShared'
import { AdministrationNotes } from './AdministrationNotes'
import { DayPicker } from './DayPicker'
import classes from './emar.module.css'
import { MedicationGrid } from './MedicationGrid'
import { getBounds, readMonth } from './month'
import { NotGivenReasonCodes } from './NotGivenReasonCodes'
import { UserPrintView } from './UserPrintView'

const givers = ['userCollection'] as const

/** Which medicines carers gave a client in a month, and which they didn't. The month is in the address. */
export const ClientEmarView = observer(function ClientEmarView({ client }: { client: Client }) {
  const clientId = client.id!
  const [{ currentDay, start, stop }, setMonth] = useState(() =>
    readMonth(parseQueryString(hashHistory.fragment.split('?')[1]), now()),
  )
  const record = useFresh(`${clientId}/${start}/${stop}`, () => fetchRecord(clientId, start, stop))
  const isLoaded = !!record.data
  useEffect(() => {
    if (isLoaded) trackIntercomEvent('emar_loaded')
  }, [isLoaded])
  const codes = useFresh('codes', async () => {
    const address = `${ApiUrls.API_V1_MEDICATION_ADMINISTRATION_CODES}?includeDeleted=true`
    return requestList<ReasonCodeRecord>(address)
  })
  // Names the people who gave the medicines.
  const users = useShared('userCollection')
  useFreshLists(givers)

  function goTo(day: Date) {
    const bounds = getBounds(day)
    const query = `timestampStart=${bounds.start}&timestampStop=${bounds.stop}`
    void vl.router?.navigate(`people/clients/${clientId}/emar?${query}`)
    setMonth({ currentDay: day, ...bounds })
  }

  const medicines = record.data ?? []
  const reasonCodes = codes.data ?? []
  const isThere = record.data && (users.data || users.error !== undefined)
  const failed = [record, codes].find(({ error }) => error !== undefined)
  return (
    <div className={`${classes.view} printBroad`}>
      <UserPrintView user={client} currentDay={currentDay} />
      <DayPicker
        currentDay={currentDay}
        goToPreviousMonth={() => goTo(getMonthStart(getMonthStart(currentDay).getTime() - 1))}
        goToNextMonth={() => goTo(getMonthEnd(currentDay))}
      />
      {failed && (
        <AlertArea button={<RetryButton onClick={failed.reload} />}>
          {t('clients.emar.fetch failed')}
        </AlertArea>
      )}
      {record.isLoading && !record.data && <Spinner />}
      {isThere && (
        <MedicationGrid medicines={medicines} notGivenReasonCodes={reasonCodes} currentDay={currentDay} />
      )}
      <NotGivenReasonCodes medicines={medicines} notGivenReasonCodes={reasonCodes} currentDay={currentDay} />
      {isThere && <AdministrationNotes medicines={medicines} notGivenReasonCodes={reasonCodes} />}
    </div>
  )
})

async function fetchRecord(clientId: number, start: string, stop: string) {
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions()
  const query = `timestampStart=${start}&timestampStop=${stop}&timezone=${timeZone}`
  const address = `api/v1/clients/${clientId}/emars?${query}`
  const lists = ['medicines', 'former', 'errors', 'details']
  const { medicines } = (await request<{ medicines: AdministeredMedicine[] }>(address, { lists })).data
  const nameOf = ({ medication }: AdministeredMedicine) => medication.name.toUpperCase()
  return medicines
    .map(({ medication, givens, ...medicine }) => ({
      ...medicine,
      // One medicine without these fields must not hide the record of the others.
      medication: { ...medication, name: medication?.name ?? '' },
      givens: givens ?? [],
    }))
    .toSorted((one, other) => compareCodes(nameOf(one), nameOf(other)))
}
