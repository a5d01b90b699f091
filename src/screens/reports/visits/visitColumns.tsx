import { now } from '../../../common/clock'
import { t } from '../../../common/texts'
import type { ShareRecord } from '../../../model/report/VisitReport'
import {
  dayColumn,
  getHoursText,
  hoursColumn,
  minutesBetween,
  personColumn,
  productName,
  spanColumn,
  textColumn,
  type ReportColumn,
} from '../frame'
import type { Subject } from '../requests'
import { BilledCell } from './BilledCell'

function statusOf({ status, nurseId, isInterrupted, plannedStartTime }: ShareRecord) {
  if (isInterrupted) return t('visits.statusINTERRUPTED')
  if (status === 'NOT_STARTED' && nurseId !== null && plannedStartTime > now())
    return t('visits.status upcoming')
  return t(`reports.statuses.${nurseId === null && status === 'NOT_STARTED' ? 'UNALLOCATED' : status}`)
}

export const plannedMinutes = (share: ShareRecord) =>
  minutesBetween(share.plannedStartTime, share.plannedEndTime)
export const reportedMinutes = (share: ShareRecord) =>
  minutesBetween(share.actualStartTime, share.actualEndTime)

function difference(share: ShareRecord) {
  const reported = reportedMinutes(share)
  return reported === null ? null : reported - plannedMinutes(share)!
}

/** The columns of single visits. The person that the list is about comes first. */
export function visitColumns(by: Subject, onChanged: () => void): ReportColumn<ShareRecord>[] {
  const client = personColumn<ShareRecord>('client', ({ clientId }) => clientId)
  const carer = personColumn<ShareRecord>('carer', ({ nurseId }) => nurseId)
  return [
    dayColumn('day', t('visits.date'), ({ plannedStartTime }) => plannedStartTime),
    ...(by === 'client' ? [client, carer] : [carer, client]),
    textColumn('product', t('form.schedule.visit type'), ({ visitTypeId }) => productName(visitTypeId)),
    spanColumn(
      'planned',
      t('reports.planned'),
      (share) => share.plannedStartTime,
      (share) => share.plannedEndTime,
    ),
    spanColumn(
      'reported',
      t('reports.reported'),
      (share) => share.actualStartTime,
      (share) => share.actualEndTime,
    ),
    {
      ...hoursColumn<ShareRecord>('difference', t('reports.length difference'), difference, false),
      width: 96,
      show: (share) => {
        const minutes = difference(share)
        return minutes ? `${minutes > 0 ? '+' : ''}${getHoursText(minutes)}` : ''
      },
    },
    textColumn('status', t('reports.status'), statusOf, 110),
    {
      ...hoursColumn<ShareRecord>('billed', t('reports.billed'), ({ billed }) => billed),
      width: 120,
      show: (share) => <BilledCell share={share} onChanged={onChanged} />,
      parts: [
        hoursColumn<ShareRecord>('billed', t('reports.billed'), ({ billed }) => billed),
        textColumn('byHand', t('reports.billed by hand.by hand'), ({ billedByHand }) =>
          billedByHand ? t('general.yes') : '',
        ),
      ],
    },
  ]
}
