import { Button } from '@mantine/core'
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t, type TextKey } from '../../common/texts'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import type { Client } from '../../model/client/Client'
import { IngredientCollection } from '../../model/medicine/Ingredient'
import type { MedicineRecord } from '../../model/medicine/MedicineRecord'
import type { SlotLabels } from '../../model/medicine/slotLabels'
import { MedicationForm } from '../../model/settings/medicationCodes'
import { Detail, Details } from '../../ui/Details'
import { Empty } from '../../ui/Loadable'
import {
  getDosageText,
  getDoseAndRepetition,
  getNameWithStrength,
  getPeriod,
  IngredientListView,
  MedicineStart,
} from '../../ui/medicine'
import { useAge } from '../../ui/useAge'
import classes from './ClientMedicationMobile.module.css'
import { getListedMedicines } from './listedMedicines'

/** The medicines that haven't ended, with their doses and how these repeat. Works without network. */
export const ClientMedicationMobile = observer(function ClientMedicationMobile({
  client,
}: {
  client: Client
}) {
  const clientId = client.id
  useEffect(() => {
    AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_MEDICATION_INFORMATION)
  }, [clientId])
  const fetchTime = client.get('vl_lastFetchTime')
  const fetchAge = useAge(fetchTime)
  const [isExpanded, setExpanded] = useState(false)
  const [opened, setOpened] = useState<ReadonlySet<number | null>>(new Set())

  const medicines = getListedMedicines(client.get('medicines') ?? [])
  const regular = medicines.filter(({ optional }) => !optional)
  const asNeeded = medicines.filter(({ optional }) => optional)
  if (!medicines.length) return <Empty>{t('clients.medicines.no active medication')}</Empty>

  function toggleAll() {
    setExpanded(!isExpanded)
    setOpened(new Set(isExpanded ? [] : medicines.map(({ id }) => id)))
  }
  const toggle = (id: number | null) =>
    setOpened((last) => {
      const next = new Set(last)
      if (!next.delete(id)) next.add(id)
      return next
    })
  const list = (ofKind: MedicineRecord[]) => (
    <ul className={classes.list}>
      {ofKind.map((medicine) => (
        <MedicineItem
          key={medicine.id}
          medicine={medicine}
          timeLabels={client.getMedicineLabels()}
          isOpen={opened.has(medicine.id)}
          onToggle={() => toggle(medicine.id)}
        />
      ))}
    </ul>
  )

  const { medicineDrugStore, medicineRepetitionContact } = client.get('clientHealthInformation') ?? {}
  return (
    <div className={classes.medication}>
      <div className={classes.head}>
        <span>{fetchTime && t('clients.medicines.loaded', { time: fetchAge })}</span>
        <Button variant="subtle" size="md" onClick={toggleAll}>
          {t(
            isExpanded
              ? 'clients.medicines.hide medicine details'
              : 'clients.medicines.expand medicine details',
          )}
        </Button>
      </div>
      {regular.length > 0 && list(regular)}
      {asNeeded.length > 0 && (
        <>
          <h3 className={classes.kind}>{t('clients.medicines.optional')}</h3>
          {list(asNeeded)}
        </>
      )}
      <p className={classes.contacts}>
        {t('clients.clientHealthInformation.medicineDrugStore')}: {medicineDrugStore || '-'}
        <br />
        {t('clients.clientHealthInformation.medicineRepetitionContact')}: {medicineRepetitionContact || '-'}
      </p>
    </div>
  )
})

interface MedicineItemProps {
  medicine: MedicineRecord
  timeLabels: SlotLabels
  isOpen: boolean
  onToggle: () => void
}

const MedicineItem = observer(function MedicineItem({
  medicine,
  timeLabels,
  isOpen,
  onToggle,
}: MedicineItemProps) {
  const { name, strength } = medicine
  const Chevron = isOpen ? IconChevronUp : IconChevronDown
  return (
    <li className={classes.item} onClick={onToggle}>
      <button type="button" className={classes.closed} aria-expanded={isOpen}>
        <span className={classes.words}>
          <strong>{getNameWithStrength(name, strength)}</strong>
          <MedicineStart medicine={medicine} />
          {!isOpen && <span>{getDosageText(medicine, timeLabels)}</span>}
        </span>
        <Chevron aria-hidden className={classes.chevron} />
      </button>
      {isOpen && <MedicineDetails medicine={medicine} timeLabels={timeLabels} />}
    </li>
  )
})

const MedicineDetails = observer(function MedicineDetails({
  medicine,
  timeLabels,
}: Pick<MedicineItemProps, 'medicine' | 'timeLabels'>) {
  const { optional, medicationForm, ingredient, additionalInfo } = medicine
  return (
    <div className={classes.details}>
      {optional && t('clients.medicines.optional')}
      <Details>
        <TitleAndText
          title="clients.medicines.dosageType"
          text={medicationForm && new MedicationForm(medicationForm).getLocalizedName()}
        />
        {!!ingredient?.length && (
          <Detail label="clients.medicines.ingredients">
            <IngredientListView collection={new IngredientCollection(ingredient)} />
          </Detail>
        )}
        <TitleAndText title="clients.medicines.dosageInstructions" text={getDosageText(medicine)} />
        <TitleAndText
          title="clients.medicines.doseAndRepetition"
          text={getDoseAndRepetition(medicine, timeLabels)}
        />
        <TitleAndText title="clients.medicines.additionalInfo" text={additionalInfo} />
        <TitleAndText title="clients.medicines.active" text={getPeriod(medicine)} />
      </Details>
    </div>
  )
})

/** Draws nothing for an empty text. */
const TitleAndText = ({ title, text }: { title: TextKey; text: string | null | undefined }) =>
  text ? <Detail label={title}>{text}</Detail> : null
