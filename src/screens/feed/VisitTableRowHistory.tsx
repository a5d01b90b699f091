import { Stack } from '@mantine/core'
import { IconCalendar, IconCamera, IconCheck, IconHome, IconMessage, IconUsers } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { Fragment, useState } from 'react'
import { TIME_MINUTE } from '../../common/constants'
import { sameId } from '../../common/sameId'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import { getSlotLabels, type SlotLabels } from '../../model/medicine/slotLabels'
import type { Service } from '../../model/service/Service'
import type { Nurse } from '../../model/user/Nurse'
import { EVisitStatusOk } from '../../model/visit/constants'
import type { Visit } from '../../model/visit/Visit'
import { getVisitLook } from '../../model/visit/visitLines'
import { getVisitCancellationReasonString } from '../../model/visit/visitTexts'
import { useLoaded } from '../../ui/useLoaded'
import { usePicture } from '../../ui/usePicture'
import { ServiceIcon } from '../day'
import { FeedRow, type Sender } from './FeedRow'
import classes from './FeedRow.module.css'
import { getPageOf, PersonName } from './people'
import { getServiceResults, type ServiceResult } from './serviceResults'

interface VisitRowProps {
  visit: Visit
  /** The person whose diary this is. A client's diary names the carer, a carer's diary the client. */
  target: Client | Nurse
  isHighlighted: boolean
}

/** A visit with everything that was recorded on it. */
export const VisitTableRowHistory = observer(function VisitTableRowHistory({
  visit,
  target,
  isHighlighted,
}: VisitRowProps) {
  const [isOpen, setIsOpen] = useState(isHighlighted)
  const carerId = target instanceof Client ? visit.getCarerId() : target.id
  const [start, end] = [visit.getActualStartTime(carerId), visit.getActualEndTime(carerId)]
  const isReported = !!start && !!end
  const status = visit.getStatus(carerId)
  const client = target instanceof Client ? target : vl.clientCollection?.get(visit.getClientId())
  const labels = client?.getMedicineLabels() ?? getSlotLabels()
  const services = visit
    .getServices()
    .map((service) => ({ service, ...getResultsOf(visit, service, labels) }))
  const hasMoreCarers = visit.getAdditionalUsers().length > 0

  return (
    <FeedRow
      sender={getSender(visit, target)}
      time={(isReported ? start : visit.getPlannedStartTime()) ?? 0}
      look={{ 'data-visit-look': getVisitLook(status) }}
      sign={
        <span className={classes.duration} data-done={status === EVisitStatusOk || undefined}>
          {visit.isTask() ? <IconCalendar aria-hidden /> : <IconHome aria-label={t('visits.visit')} />}
          {isReported && `${Math.ceil((end - start) / TIME_MINUTE)} min`}
        </span>
      }
      icons={services.map(({ service, results }) => (
        <Fragment key={service.id}>
          <ServiceIcon service={service} isAlone />
          {results.some(({ kind }) => kind === 'image') && <IconCamera aria-hidden />}
        </Fragment>
      ))}
      excerpt={
        <>
          {visit.isCancelled() && <strong>{getCancellation(visit)} </strong>}
          {visit.get('notes')}
        </>
      }
      addition={
        hasMoreCarers && (
          <>
            <IconUsers aria-label={t('nurses.additionalUsers')} /> {visit.actualNumberOfCarers()}
          </>
        )
      }
      isHighlighted={isHighlighted}
      isOpen={isOpen}
      onToggle={setIsOpen}
    >
      <Stack gap="sm">
        {hasMoreCarers && <AdditionalCarers ids={visit.getAdditionalUsers()} />}
        {services.length ? (
          <ul className={classes.results}>
            {services.map(({ service, results, isDone }) => (
              <li key={service.id}>
                <ServiceIcon service={service} />
                <div>
                  {service.getLocalizedName()}{' '}
                  {isDone && <IconCheck className={classes.done} aria-label={t('visits.statusOK')} />}{' '}
                  {results.map((result, place) => (
                    <Result key={place} result={result} />
                  ))}
                </div>
              </li>
            ))}
          </ul>
        ) : (
          <div>{t('visits.no services')}</div>
        )}
        {visit.get('notes') && (
          <div className={classes.notes}>
            <IconMessage aria-hidden />
            <div className={classes.text}>{visit.get('notes')}</div>
          </div>
        )}
        {visit.isCancelled() && (
          <div>
            <strong>{getCancellation(visit)}</strong>
            <div className={classes.text}>{visit.getCancellationNotes()}</div>
          </div>
        )}
      </Stack>
    </FeedRow>
  )
})

function getSender(visit: Visit, target: Client | Nurse): Sender {
  if (target instanceof Client) {
    const carer = vl.nurseCollection?.get(visit.getCarerId())
    return {
      name: carer?.getFullName(),
      page: carer && getPageOf('carer', carer.id),
      pictures: 'nurses',
      person: carer?.attributes,
    }
  }
  const client = vl.clientCollection?.get(visit.getClientId())
  return {
    name: client?.getFullName() ?? visit.get('taskType')?.taskName ?? undefined,
    page: client && getPageOf('client', client.id),
    pictures: 'clients',
    person: client?.attributes,
  }
}

const getResultsOf = (visit: Visit, service: Service, labels: SlotLabels) =>
  getServiceResults(
    visit.getServiceValuesForServiceId(service.id!).flatMap((value) => {
      const element = vl.serviceCollection?.getElementById(value.get('serviceElementId')!)
      // Medicines count as done even if none is marked, but not on a cancelled visit.
      const isUntouched =
        visit.isCancelled() && element?.uiType === 'MEDICINELIST' && !value.getGivenMedicines().length
      return element && !isUntouched ? [{ element, value }] : []
    }),
    {
      labels,
      nameOfOther: (id) =>
        sameId(id, visit.getCarerId()) ? undefined : vl.nurseCollection?.get(id)?.getFullName(),
    },
  )

const Result = observer(function Result({ result }: { result: ServiceResult }) {
  switch (result.kind) {
    case 'inline':
      return <span>{result.text}</span>
    case 'text':
      return <div className={classes.text}>{result.text}</div>
    case 'signature':
      return <img className={classes.signature} src={result.text} alt={t('visits.signature.signature')} />
    case 'image':
      return <Photo id={result.id} />
    case 'medicines':
      return (
        <div className={classes.text}>
          {result.lines.map((line, place) => (
            <div key={place}>{line}</div>
          ))}
        </div>
      )
  }
})

const Photo = observer(function Photo({ id }: { id: number }) {
  const picture = usePicture(`images/${id}/imageThumb`)
  return picture ? <img className={classes.photo} src={picture} alt={t('visits.service image')} /> : null
})

/** Fetches carers who are missing from the list. */
const AdditionalCarers = observer(function AdditionalCarers({ ids }: { ids: number[] }) {
  const carers = useLoaded(ids.join(), async () => vl.nurseCollection!.getOrFetchInIds(ids))
  return (
    <div>
      {t('nurses.additionalUsers')}
      {carers.data && ': '}
      {carers.data?.map((carer, place) => (
        <Fragment key={carer.id}>
          {place > 0 && ', '}
          <PersonName page={getPageOf('carer', carer.id)}>{carer.getFullName()}</PersonName>
        </Fragment>
      ))}
      {carers.error !== undefined && ` ${t('general.error')}`}
    </div>
  )
})

/** "Visit cancelled: Client not present" */
const getCancellation = (visit: Visit) =>
  [
    t('visits.cancellation.visit was cancelled'),
    getVisitCancellationReasonString(visit.getCancellationReason()),
  ]
    .filter(Boolean)
    .join(': ')
