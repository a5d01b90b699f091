import { Anchor, Group, Table, Text } from '@mantine/core'
import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ApiUrls } from '../../../common/ApiUrls'
import { getDateTimeString, getShortTimeString } from '../../../common/dates'
import { request } from '../../../common/http'
import { sameId } from '../../../common/sameId'
import { t, type TextKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { User } from '../../../model/user/User'
import type { LogType, VisitLogRecord } from '../../../model/visit/VisitLogRecord'
import { AlertArea } from '../../../ui/AlertArea'
import { Spinner } from '../../../ui/Loadable'
import { RetryButton } from '../../../ui/RetryButton'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import classes from './VisitLog.module.css'

export async function loadLog(visitId: number | null) {
  if (visitId === null) return []
  const { data } = await request<{ docs: VisitLogRecord[] }>(`${ApiUrls.API_V2_VISITS}/${visitId}/logs`, {
    // A refusal only means that there is no log to show. The editor around it stays open.
    credentials: 'signIn',
  })
  if (!Array.isArray(data?.docs)) throw new TypeError('The answer holds no change log')
  return data.docs
}

/** Records who reads the change log, if the build names a service for that. Nothing waits for its answer. */
export function sendUsageRecord() {
  const address = import.meta.env.VITE_USAGE_RECORDS
  if (!address) return
  const json = { view: 'Visit history log', userId: vl.user.id, host: location.host }
  request(address, { method: 'POST', json, credentials: 'none', expect: 'text' }).catch(() => undefined)
}

/** The change log of a visit: who did what in the last 30 days. A visit that was never saved has no id. */
export const VisitLog = observer(function VisitLog({ visitId }: { visitId: number | null }) {
  const log = useLoaded(visitId ?? 'new', () => loadLog(visitId))
  const users = useShared('userCollection')
  // Without the list of users the entries still tell what was done.
  const isLoading = (log.isLoading && !log.data) || (users.isLoading && !users.data)
  const entries = (!isLoading && log.data) || []
  return (
    <>
      <div className={classes.box}>
        <Table withTableBorder withColumnBorders stickyHeader>
          <Table.Thead>
            <Table.Tr>
              <Table.Th>{t('visits.history log.time')}</Table.Th>
              <Table.Th>{t('visits.history log.user')}</Table.Th>
              <Table.Th>{t('visits.history log.details')}</Table.Th>
            </Table.Tr>
          </Table.Thead>
          <Table.Tbody>
            {entries.map((entry) => (
              <VisitHistoryRow key={entry.id} log={entry} />
            ))}
          </Table.Tbody>
        </Table>
        {isLoading && <Spinner />}
        {!isLoading && !entries.length && <Notice>{t('visits.history log.empty view')}</Notice>}
      </div>
      <Notice>{t('visits.history log.data history')}</Notice>
      {log.error !== undefined && (
        <AlertArea button={<RetryButton onClick={log.reload} />}>
          {t('visits.history log.fetch failed')}
        </AlertArea>
      )}
    </>
  )
})

const Notice = ({ children }: { children: ReactNode }) => (
  <Group gap={5} my="sm" c="dimmed" wrap="nowrap" className={classes.notice}>
    <IconExclamationCircle size={18} />
    <Text>{children}</Text>
  </Group>
)

const nameOf = (isMeant: (user: User) => boolean) => vl.userCollection?.find(isMeant)?.getFullName() ?? 'N/A'

export const VisitHistoryRow = observer(function VisitHistoryRow({ log }: { log: VisitLogRecord }) {
  return (
    <Table.Tr>
      <Table.Td className={classes.time}>{log.updatedAt ? getDateTimeString(log.updatedAt) : ''}</Table.Td>
      <Table.Td>{nameOf((user) => user.get('uuid') === log.authorId)}</Table.Td>
      <Table.Td>
        <Details log={log} />
      </Table.Td>
    </Table.Tr>
  )
})

const plainDetails: Record<Exclude<LogType, 'VISIT_ASSIGN' | 'VISIT_CREATE_AND_ASSIGN'>, TextKey> = {
  VISIT_EDIT: 'visits.history log.modifications',
  VISIT_START: 'visits.history log.started',
  VISIT_END: 'visits.history log.ended',
  VISIT_RELEASE: 'visits.history log.released',
  VISIT_CREATE: 'visits.history log.created',
  VISIT_RESTARTED: 'visits.history log.restarted',
  VISIT_CANCELLED: 'visits.history log.cancelled',
  VISIT_UNCANCELLED: 'visits.history log.uncancelled',
}

const Details = observer(function Details({ log: { type, data } }: { log: VisitLogRecord }) {
  const carer = (
    <Anchor href={`#people/carers/${data?.nurse_id}`}>
      {nameOf((user) => sameId(user.id, data?.nurse_id ?? NaN))}
    </Anchor>
  )
  if (type === 'VISIT_ASSIGN') {
    return (
      <>
        {t('visits.history log.assigned')} {carer}, {t('visits.history log.startTime')}{' '}
        {getShortTimeString(data?.plannedStartTime, '')}
      </>
    )
  }
  if (type === 'VISIT_CREATE_AND_ASSIGN') {
    return (
      <>
        {t('visits.history log.create and assign')} {carer}
      </>
    )
  }
  // A newer back end may know more kinds.
  return type in plainDetails ? t(plainDetails[type]) : null
})
