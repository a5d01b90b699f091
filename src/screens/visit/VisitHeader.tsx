import { Skeleton } from '@mantine/core'
import { IconCalendar, IconChevronRight, IconMapPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getShortDateString } from '../../common/dates'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Visit } from '../../model/visit/Visit'
import { getTaskAddress, getVisitAddress, getVisitLook, getVisitTimes } from '../../model/visit/visitLines'
import { PersonAvatar } from '../../ui/PersonAvatar'
import classes from './VisitHeader.module.css'

interface VisitHeaderProps {
  visit: Visit
  /** Null for a carer task, and until the client has loaded. */
  client: Client | null
}

/** The client, time and address of a visit. It links to the client's page. */
export const VisitHeader = observer(function VisitHeader({ visit, client }: VisitHeaderProps) {
  const start = visit.getPlannedStartTime()
  const times = getVisitTimes(visit, vl.user.id)
  const address = client ? getVisitAddress(visit, client) : visit.isTask() ? getTaskAddress(visit) : null
  const content = (
    <>
      {client && <PersonAvatar kind="clients" person={client.attributes} isLarge size={56} />}
      <div className={classes.words}>
        <div className={classes.name}>
          {client?.getFullName()}
          {!client && !visit.isTask() && t('general.loading')}
          {visit.isTask() && (
            <>
              <IconCalendar size={22} /> {visit.get('taskType.taskName')}
            </>
          )}
        </div>
        <div>
          {start != null && `(${getShortDateString(start)}) `}
          <strong className={classes.planned}>{times?.planned}</strong>{' '}
          <span className={classes.addition}>{times?.addition}</span>
        </div>
        {address && (
          <div className={classes.address}>
            <IconMapPin size={22} /> {address}
          </div>
        )}
        {visit.isCancelled() && <strong>{t('visits.statusCANCELLED')}</strong>}
      </div>
      {client && <IconChevronRight size={30} className={classes.chevron} />}
    </>
  )
  const look = { className: classes.header, 'data-visit-look': getVisitLook(visit.getStatus(vl.user.id)) }
  return client ? (
    <a {...look} href={`#people/clients/${client.id}`}>
      {content}
    </a>
  ) : (
    <div {...look}>{content}</div>
  )
})

/** Grey bars in place of the text. */
export const VisitHeaderSkeleton = () => (
  <div className={classes.header} role="status" aria-label={t('general.loading')}>
    <Skeleton circle height={56} />
    <div className={classes.words}>
      <Skeleton height={26} width="60%" />
      <Skeleton height={20} width="80%" mt="sm" />
      <Skeleton height={20} mt="sm" />
    </div>
  </div>
)
