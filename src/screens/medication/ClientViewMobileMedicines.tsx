import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { now } from '../../common/clock'
import { getDateString, getDayAsUTC } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { AuditTrigger } from '../../model/audit/AuditTrigger'
import type { Client } from '../../model/client/Client'
import { Empty } from '../../ui/Loadable'
import { dosesOf, groupBySlot, MedicineStart, MedicineText } from '../../ui/medicine'
import classes from './ClientViewMobileMedicines.module.css'

/** The medicines that the client takes today, by time of day. The phone has them in the client's record. */
export const ClientViewMobileMedicines = observer(function ClientViewMobileMedicines({
  client,
}: {
  client: Client
}) {
  const clientId = client.id
  useEffect(() => {
    void vl.router?.navigateTab(`people/clients/${clientId}/mobile/medicines`)
    AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_MEDICATION_INFORMATION)
  }, [clientId])

  const groups = groupBySlot(dosesOf(client.getCurrentMedicines(), () => getDayAsUTC(now())))
  const labels = client.getMedicineLabels()
  const { medicineDrugStore, medicineRepetitionContact } = client.get('clientHealthInformation')
  return (
    <div className={classes.list}>
      <div className={classes.line}>{getDateString(now())}</div>
      {!groups.length && <Empty>{t('clients.medicines.no active medication')}</Empty>}
      {groups.map(({ slot, doses }) => (
        <section key={slot}>
          {slot && <h2 className={classes.head}>{labels[slot]}</h2>}
          {doses.map((dose) => (
            <div key={dose.medicine.id} className={classes.item}>
              <MedicineText dose={dose} labels={labels} />
              <MedicineStart medicine={dose.medicine} />
            </div>
          ))}
        </section>
      ))}
      {medicineDrugStore && (
        <div className={classes.line}>
          {t('clients.clientHealthInformation.medicineDrugStore')}: {medicineDrugStore}
        </div>
      )}
      {medicineRepetitionContact && (
        <div className={classes.line}>
          {t('clients.clientHealthInformation.medicineRepetitionContact')}: {medicineRepetitionContact}
        </div>
      )}
    </div>
  )
})
