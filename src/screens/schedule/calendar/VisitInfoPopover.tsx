import { Popover, type PopoverProps } from '@mantine/core'
import {
  IconAlertTriangleFilled,
  IconCamera,
  IconCircleCheckFilled,
  IconCircleXFilled,
  IconPlayerPlayFilled,
  IconPointFilled,
  IconUserFilled,
} from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, type ReactNode } from 'react'
import { TIME_MINUTE } from '../../../common/constants'
import { getDateTimeString, getShortTimeString, getShortTimeStringFromTimestamp } from '../../../common/dates'
import { getNumberText } from '../../../common/getNumberText'
import { userRoleContact } from '../../../common/signedIn'
import { truncateString } from '../../../common/strings'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import {
  EVisitStatusCancelled,
  EVisitStatusNotStarted,
  EVisitStatusOk,
  EVisitStatusStarted,
} from '../../../model/visit/constants'
import { Visit } from '../../../model/visit/Visit'
import { getVisitCancellationReasonString, translateVisitStatus } from '../../../model/visit/visitTexts'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { ServiceIcon } from '../../day'
import { summarizeService, type ServiceSummary } from './summarizeService'
import classes from './VisitInfoPopover.module.css'

export interface VisitInfoPopoverProps {
  /** The visit's box, beside which it opens. */
  context: HTMLElement
  model: Visit
  clientName?: string
  /** The carer whose own status is shown; without one it is the visit's. */
  nurseId?: number | null
  warnings?: string[]
  error?: string
  /** Where the pointer is, in pixels: the summary opens above or below it. Ignored if there is a `placement`. */
  posX?: number
  placement?: PopoverProps['position']
}

/** The summary of one visit, shown while the pointer rests on its box. */
export const VisitInfoPopover = observer(function VisitInfoPopover({
  context,
  model,
  posX,
  placement,
  ...about
}: VisitInfoPopoverProps) {
  const { data: catalogue } = useShared('serviceCollection')
  // A client's calendar loads its visits without the recorded values.
  const hasValues = model.isNew() || model.get('serviceValues') !== undefined
  const whole = useLoaded(`${model.id}/${hasValues}`, async () =>
    hasValues ? model : await new Visit({ id: model.id }).fetch(),
  )
  const isReady = !!catalogue && !whole.isLoading

  useEffect(() => {
    if (!isReady) return
    context.dataset.hovered = ''
    return () => context.removeAttribute('data-hovered')
  }, [context, isReady])

  if (!isReady) return null
  const { left, top, width, height } = context.getBoundingClientRect()
  const isAtPointer = posX !== undefined && !placement
  const place = isAtPointer ? { left: posX, width: 0 } : { left, width }
  return (
    <Popover
      opened
      width={290}
      position={placement ?? 'top'}
      withRoles={false}
      transitionProps={{ duration: 0 }}
    >
      <Popover.Target>
        <div className={classes.anchor} style={{ top, height, ...place }} />
      </Popover.Target>
      <Popover.Dropdown className={classes.panel} role="tooltip">
        <VisitInfo visit={whole.data ?? model} {...about} />
      </Popover.Dropdown>
    </Popover>
  )
})

type VisitInfoProps = Pick<VisitInfoPopoverProps, 'clientName' | 'nurseId' | 'warnings' | 'error'> & {
  visit: Visit
}

const VisitInfo = observer(function VisitInfo({
  visit,
  clientName = '',
  nurseId,
  warnings = [],
  error,
}: VisitInfoProps) {
  const status = visit.getStatus(nurseId)
  const isTask = visit.isTask()
  const isUnderWay = status !== EVisitStatusNotStarted
  const notes = isUnderWay && status !== EVisitStatusCancelled ? visit.get('notes') : null
  const description = visit.getDescription()
  const time = [visit.getStartTime(), visit.getEndTime()].map((moment) => getShortTimeString(moment, ''))
  const duration = getShortTimeStringFromTimestamp(visit.getDuration() * TIME_MINUTE, true)
  const author = vl.userCollection?.get(visit.getRevisionUserId())
  const changedAt = visit.getRevisionTimestamp()
  return (
    <>
      <Section>
        <strong>
          {time.join(' - ')} ({duration}) {isTask ? visit.getTaskType().taskName : clientName}
        </strong>
      </Section>
      {isUnderWay && <StatusLine visit={visit} status={status} />}
      <Carers visit={visit} />
      <Section>
        {description === null ? (
          t('visits.no additional notes')
        ) : (
          <>
            {!userRoleContact() && <strong>{t('form.advanced info')}: </strong>}
            {truncateString(description, 150)}
          </>
        )}
      </Section>
      <Services visit={visit} />
      {notes && (
        <Section>
          <strong>{t('visits.carer notes')}: </strong>
          {notes.length > 300 ? `${notes.slice(0, 300)}...` : notes}
        </Section>
      )}
      {(warnings.length > 0 || error) && (
        <Section>
          {warnings.map((warning) => (
            <div key={warning} className={classes.line}>
              <IconPointFilled className={classes.warning} />
              {warning}
            </div>
          ))}
          {error && (
            <div className={classes.line}>
              <IconAlertTriangleFilled className={classes.error} />
              {error}
            </div>
          )}
        </Section>
      )}
      {!!changedAt && author && (
        <Section>
          <div className={classes.change}>
            {t('visits.last modified')}
            <br />
            {author.getFullName()} {getDateTimeString(changedAt)}
          </div>
        </Section>
      )}
    </>
  )
})

const Section = ({ children }: { children: ReactNode }) => <div className={classes.section}>{children}</div>

const statusIcons: Record<string, ReactNode> = {
  [EVisitStatusOk]: <IconCircleCheckFilled className={classes.done} />,
  [EVisitStatusStarted]: <IconPlayerPlayFilled className={classes.done} />,
  [EVisitStatusCancelled]: <IconCircleXFilled className={classes.error} />,
}

const StatusLine = observer(function StatusLine({ visit, status }: { visit: Visit; status: string }) {
  const isCancelled = status === EVisitStatusCancelled
  const reason = isCancelled && getVisitCancellationReasonString(visit.getCancellationReason())
  const notes = isCancelled && truncateString(visit.getCancellationNotes(), 300)
  return (
    <Section>
      <div className={classes.line}>
        {statusIcons[status]}
        <strong>
          {translateVisitStatus(status, visit.getPlannedStartTime(), visit.getCarerId())}
          {reason && ` (${reason})`}
        </strong>
      </div>
      {notes && (
        <div>
          <strong>{t('visits.notes')}: </strong>
          {notes}
        </div>
      )}
    </Section>
  )
})

const Carers = observer(function Carers({ visit }: { visit: Visit }) {
  if (visit.actualNumberOfCarers() < 2) return null
  const carers = [visit.getCarerId(), ...visit.getAdditionalUsers()].filter((id) => id !== null)
  return (
    <Section>
      <strong>{t('people.carers')}:</strong>
      {carers.map((id) => (
        <div key={id} className={classes.line}>
          <IconUserFilled />
          {vl.nurseCollection?.findDistinctName(id) ?? t('general.errors.error loading content')}
        </div>
      ))}
    </Section>
  )
})

const Services = observer(function Services({ visit }: { visit: Visit }) {
  const ids = visit.get('services') ?? []
  if (!ids.length) return visit.isTask() ? null : <Section>{t('visits.no services')}</Section>
  const services = ids.map((id) => {
    const service = vl.serviceCollection?.get(id)
    return { id, service, summary: summarizeService(service, visit) }
  })
  return (
    <Section>
      <strong>{t('services.services')}:</strong>
      {services.map(({ id, service, summary }) => (
        <div key={id} className={classes.service}>
          <ServiceIcon service={service} />
          <div className={classes.values}>
            {service?.getLocalizedName() ?? t('general.errors.error loading content')}
            <ServiceValues summary={summary} />
          </div>
          {summary.isComplete && <IconCircleCheckFilled className={classes.done} />}
        </div>
      ))}
      {services.some(({ summary }) => summary.hasPicture) && <IconCamera />}
    </Section>
  )
})

function ServiceValues({ summary: { entries, numbers, choices } }: { summary: ServiceSummary }) {
  return (
    <>
      {entries.map((entry, index) => {
        if (entry.kind === 'text') return <div key={index}>{entry.text}</div>
        if (entry.kind === 'signature') return <img key={index} src={entry.picture} alt="" height={40} />
        return (
          <div key={index}>
            <Medicines title={t('clients.medicines.given medicines')} names={entry.given} />
            <Medicines title={t('clients.medicines.not given medicines')} names={entry.notGiven} />
          </div>
        )
      })}
      {numbers.length > 0 && <div>{numbers.map((number) => getNumberText(number)).join('/')}</div>}
      {choices.length > 0 && <div>{choices.join(', ')}</div>}
    </>
  )
}

function Medicines({ title, names }: { title: string; names: string[] }) {
  if (!names.length) return null
  return (
    <div>
      <span className={classes.heading}>{title}:</span>
      <div>{names.join(', ')}</div>
    </div>
  )
}
