import { Button } from '@mantine/core'
import { IconCheck, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { now } from '../../../common/clock'
import { connection } from '../../../common/connection'
import { getShortTimeString, getTimeStringDayIfNeeded } from '../../../common/dates'
import { t } from '../../../common/texts'
import { AuditTrigger } from '../../../model/audit/AuditTrigger'
import { getSlotLabels } from '../../../model/medicine/slotLabels'
import type { MedicineMark } from '../../../model/service/medicineMark'
import type { ServiceValueMedicineRecord } from '../../../model/service/ServiceRecord'
import { getClient } from '../../../offline/ClientFactory'
import { AlertArea } from '../../../ui/AlertArea'
import { Empty, Spinner } from '../../../ui/Loadable'
import { getMedicineName, groupBySlot } from '../../../ui/medicine'
import { RetryButton } from '../../../ui/RetryButton'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { MarkNote } from '../medicines/MarkNote'
import { listDoses, MedicineMarks, type ListedDose } from '../medicines/medicineMarks'
import classes from '../medicines/medicines.module.css'
import { ServiceMedicinelistItemView } from '../medicines/ServiceMedicinelistItemView'
import { useServiceValue, type ElementRowProps } from './elementRow'

/** How many doses stay in sight after "Show less". */
const unhiddenMedicineCount = 4

/** The client's medicines, each with what this visit's carer has recorded for it. */
export const ServiceElementRow_MedicineList = observer(function ServiceElementRow_MedicineList(
  props: ElementRowProps,
) {
  const { element, visit, isReadOnly } = props
  const value = useServiceValue(props)
  const [marks] = useState(() => new MedicineMarks(visit, element.id!))
  // Open at first, since the doses are in the order of the day: at bedtime the one that is due comes last.
  const [isExpanded, setExpanded] = useState(true)
  /** The dose whose dialog is open. It stays on the list, whatever the office changes meanwhile. */
  const [asked, setAsked] = useState<ListedDose | null>(null)
  const loaded = useLoaded(String(visit.getClientId()), async () => getClient(visit.getClientId()!))
  const client = props.client ?? loaded.data
  const clientId = client?.id
  useEffect(
    () => AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_MEDICATION_INFORMATION),
    [clientId],
  )
  if (!client && loaded.isLoading) return <Spinner />

  const start = visit.getPlannedStartTime() ?? now()
  const listed = listDoses(client?.get('medicines') ?? [], value?.getGivenMedicines().toJSON() ?? [], {
    start,
    end: visit.getPlannedEndTime() ?? start,
    carerId: visit.get('nurse_id'),
  })
  const isAsked = ({ medicine, slot, isColleagues }: ListedDose) =>
    asked?.medicine.id === medicine.id && asked?.slot === slot && !isColleagues
  const doses = asked && !isReadOnly && !listed.some(isAsked) ? [...listed, asked] : listed
  const fetchedAt = client?.get('vl_lastFetchTime')
  const labels = client?.getMedicineLabels() ?? getSlotLabels()
  const isLong = !isReadOnly && doses.length > unhiddenMedicineCount
  const shown =
    isLong && !isExpanded
      ? doses.filter((dose, place) => place < unhiddenMedicineCount || isAsked(dose))
      : doses
  const toggle = (
    <Button variant="subtle" aria-expanded={isExpanded} onClick={() => setExpanded(!isExpanded)}>
      {isExpanded ? t('functions.hide list') : `${t('functions.show list')} (${doses.length})`}
    </Button>
  )
  return (
    <div className={classes.list}>
      <div className={classes.title}>
        <span>{element.getLocalizedName()}</span>
        {isLong && toggle}
      </div>
      {/* The office may have changed a dose since. */}
      {!isReadOnly && connection.isOffline && fetchedAt && (
        <div className={classes.age}>
          {t('general.last updated', { ago: getTimeStringDayIfNeeded(fetchedAt) })}
        </div>
      )}
      {!client && (
        <AlertArea button={<RetryButton onClick={loaded.reload} />}>
          {t('clients.medicines.fetch failed')}
        </AlertArea>
      )}
      {client && !doses.length && <Empty>{t('clients.medicines.no active medication')}</Empty>}
      {groupBySlot(shown).map(({ slot, doses: group }) => {
        const timeOfDay = slot ? labels[slot] : ''
        return (
          <section key={slot}>
            <div className={classes.head}>
              <span>{client?.getFullName()}</span>
              <strong>{timeOfDay}</strong>
            </div>
            {group.map((dose) =>
              isReadOnly || dose.isColleagues ? (
                <ReadOnlyDose key={`${dose.medicine.id}/${dose.record?.nurseId}`} dose={dose} />
              ) : (
                <ServiceMedicinelistItemView
                  key={dose.medicine.id}
                  client={client ?? null}
                  onAsk={setAsked}
                  {...{ dose, timeOfDay, labels, marks, visit }}
                />
              ),
            )}
          </section>
        )
      })}
      {isLong && !isExpanded && <div className={classes.more}>{toggle}</div>}
    </div>
  )
})

const ReadOnlyDose = observer(function ReadOnlyDose({ dose }: { dose: ListedDose }) {
  const { mark, record } = dose
  return (
    <div className={classes.item} data-mark={mark}>
      <div className={classes.recorded}>
        <span>{getMedicineName(dose.medicine)}</span>
        {mark && <RecordedMark mark={mark} record={record!} />}
      </div>
      {dose.isColleagues && <Giver id={record!.nurseId!} />}
      <MarkNote dose={dose} />
    </div>
  )
})

const Giver = observer(function Giver({ id }: { id: number }) {
  return <div>{useShared('userCollection').data?.[0].get(id)?.getFullName()}</div>
})

function RecordedMark({ mark, record }: { mark: MedicineMark; record: ServiceValueMedicineRecord }) {
  const isGiven = mark === 'given'
  const word = t(`clients.medicines.administration.${isGiven ? 'given' : 'not given'}`)
  const Icon = isGiven ? IconCheck : IconX
  return (
    <>
      {getShortTimeString(Date.parse(record.timestamp!))}
      <Icon size={28} stroke={3} role="img" aria-label={word} />
    </>
  )
}
