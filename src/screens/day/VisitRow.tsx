import { IconCalendar, IconClock, IconClockExclamation, IconKey, IconUsers } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import { getVisitLook } from '../../model/visit/visitLines'
import { MobileStatus } from '../../offline/MobileStatus'
import { PersonAvatar } from '../../ui/PersonAvatar'
import { RowSign } from './RowSign'
import { ServiceIcon } from './ServiceIcon'
import { VisitAddress } from './VisitAddress'
import { VisitInfoView } from './VisitInfoView'
import classes from './VisitRow.module.css'
import { useClient, useIsUnsent, useServices } from './visitRowData'
import {
  clientHasActiveNotes,
  getAccessory,
  getRowTimes,
  getSaveAddress,
  getServiceStates,
  isLate,
} from './visitRowRules'

export interface RowOptions {
  /** 00:00 of the day that is shown. */
  selectedDate: Date
  /** The current time, by which a visit is late or not. */
  time: number
  /** Whether a tap opens the visit's details instead of the visit, as on another carer's day. */
  visitInfo?: boolean
  /** The carer whose day is shown. */
  visitListCarerId?: number
}

/** A visit or carer task in the list of a day. A tap anywhere opens it, except on the address. */
export const VisitRow = observer(function VisitRow({ visit, ...options }: RowOptions & { visit: Visit }) {
  const { selectedDate, time, visitInfo, visitListCarerId } = options
  const [isInfoOpen, setInfoOpen] = useState(false)
  const carerId = visitListCarerId ?? vl.user.id
  const client = useClient(visit)
  const services = useServices(visit)
  const isUnsent = useIsUnsent(getSaveAddress(visit, carerId), visit)

  const isEvent = visit.isTask()
  const status = visit.getStatus(carerId)
  const look = getVisitLook(status)
  const accessory = getAccessory({
    serviceStates: isEvent ? [] : getServiceStates(visit, services),
    isUnsent,
    hasNotes: clientHasActiveNotes(client),
    status,
  })
  const { planned, addition } = getRowTimes(visit, carerId, selectedDate)
  const isOverdue = isLate(visit, carerId, time)
  const carers = visit.actualNumberOfCarers()
  const name = isEvent ? visit.get('taskType').taskName : (client?.getFullName() ?? t('general.loading'))
  const path = visit.getActivityOf(carerId) ? 'visit/additionalcarer' : 'visit'
  const serviceIds = visit.get('services') ?? []
  const accessToHome = isEvent ? null : client?.getAccessToHome()

  return (
    <li className={classes.row} data-visit-look={look} {...MobileStatus.getVisitRowUIAttributes(visit.id)}>
      <div className={classes.person}>
        {isEvent ? (
          <IconCalendar />
        ) : (
          <PersonAvatar kind="clients" person={client?.attributes ?? {}} isLarge size={44} />
        )}
      </div>
      <div className={classes.lines}>
        {visitInfo ? (
          <button type="button" className={classes.name} onClick={() => setInfoOpen(true)}>
            {name}
          </button>
        ) : (
          <a className={classes.name} href={`#${path}/${visit.id}`}>
            {name}
          </a>
        )}
        <div className={classes.times}>
          <span className={isOverdue ? classes.late : ''}>
            {isOverdue ? (
              <IconClockExclamation role="img" aria-label={t('visits.late')} />
            ) : (
              <IconClock aria-hidden />
            )}
            <strong>{planned}</strong>
          </span>
          <span className={classes.addition}>{addition}</span>
          {look === 'cancelled' && <strong>{t('visits.cancellation.cancelled capitals')}</strong>}
          {carers > 1 && (
            <span className={classes.carers}>
              <IconUsers aria-label={t('visits.carers allocated')} /> {carers}
            </span>
          )}
        </div>
        <VisitAddress visit={visit} client={client} isOver={look === 'complete' || look === 'cancelled'} />
        {accessToHome && (
          <div className={classes.line}>
            <IconKey aria-hidden />
            <span>{t('labels.accessToHome', { data: accessToHome })}</span>
          </div>
        )}
        {!isEvent && serviceIds.length > 0 && (
          <div className={classes.services}>
            {serviceIds.map((id) => (
              <ServiceIcon key={id} service={services.find((service) => service.id === id)} isAlone />
            ))}
          </div>
        )}
      </div>
      <div className={classes.accessory}>
        <RowSign accessory={accessory} />
      </div>
      {isInfoOpen && (
        <VisitInfoView
          visit={visit}
          client={client}
          services={services}
          visitListCarerId={visitListCarerId!}
          onClose={() => setInfoOpen(false)}
        />
      )}
    </li>
  )
})
