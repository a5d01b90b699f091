import { Anchor } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import { t } from '../../../common/texts'
import type { LeftOut } from '../../../model/report/VisitReport'
import { AlertArea } from '../../../ui/AlertArea'
import type { Days, Subject } from '../requests'
import { getReportAddress } from './useFilters'

interface LeftOutNoticeProps {
  leftOut: LeftOut | undefined
  days: Days
  by: Subject
  /** The person whose figures these are; null for everybody. */
  personId?: string | null
  teamId?: string | null
  contactId?: string | null
}

/** Says which visits the sums leave out and links to them, so that nobody closes a month with visits still open. */
export const LeftOutNotice = observer(function LeftOutNotice({
  leftOut,
  days: { startDate, endDate },
  by,
  personId,
  teamId,
  contactId,
}: LeftOutNoticeProps) {
  if (!leftOut) return null
  const listOf = (status: string) =>
    // Visits without a carer are in no carer's list.
    by === 'carer' && status !== 'UNALLOCATED'
      ? getReportAddress('reports/nurse', [startDate, endDate, teamId, personId, status])
      : getReportAddress('reports/client', [
          startDate,
          endDate,
          ...(by === 'client' ? [teamId, personId, contactId] : [null, null, null]),
          'visits',
          status,
        ])
  const open = (
    [
      ['not done', leftOut.notDone, 'NOT_STARTED'],
      ['running', leftOut.running, 'STARTED'],
      ['unallocated', leftOut.unallocated, 'UNALLOCATED'],
    ] as const
  ).filter(([, count]) => count > 0)
  if (!open.length) return null
  return (
    <AlertArea kind="warning">
      {t('reports.left out.visits')}{' '}
      {open.map(([kind, count, status], place) => (
        <Fragment key={kind}>
          {place > 0 && ', '}
          <Anchor href={`#${listOf(status)}`} inherit>
            {t(`reports.left out.${kind}`, { count })}
          </Anchor>
        </Fragment>
      ))}
    </AlertArea>
  )
})
