import { Button, Text } from '@mantine/core'
import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getDateString, getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { Visit } from '../../../model/visit/Visit'
import { VisitCollection } from '../../../model/visit/VisitCollection'
import type { VisitRecord } from '../../../model/visit/VisitRecord'
import { track } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import { hideModal, showModal } from '../../../ui/regions'
import { RichText } from '../../../ui/RichText'
import classes from './ClientScheduleModal.module.css'

/** What the back end says of a series when it doesn't know how far a change reaches. */
export interface SeriesAnswer {
  /** Visits of the series that were changed one by one earlier. */
  modifiedVisits?: Partial<VisitRecord>[]
  /** Before a deletion: the others that have a carer. */
  allocatedVisits?: Partial<VisitRecord>[]
  /** The repetition itself has changed: that can't be done for one visit. */
  hasCriticalChanges?: boolean
}

export type Reach = 'onlyThis' | 'allFollowing'

interface ClientScheduleModalProps {
  kind: 'save' | 'delete'
  answer: SeriesAnswer
  onChoose: (reach: Reach) => void
  onClose: () => void
}

function lineOf(visit: Visit) {
  const time = (moment: number | null | undefined) => getShortTimeString(moment, '-')
  const start = visit.getStartTime()
  const carer = vl.nurseCollection?.get(visit.getCarerId())?.getFullName() ?? ''
  const day = start == null ? '' : getDateString(start)
  return `${day} (${time(start)} - ${time(visit.getEndTime())}) ${carer}`
}

/** What the answer lists, by start. */
export const affectedVisits = ({ modifiedVisits = [], allocatedVisits = [] }: SeriesAnswer) =>
  new VisitCollection([...modifiedVisits, ...allocatedVisits].map((visit) => new Visit(visit))).models

export const ClientScheduleModal = observer(function ClientScheduleModal({
  kind,
  answer,
  onChoose,
  onClose,
}: ClientScheduleModalProps) {
  const visits = affectedVisits(answer)
  const isCritical = kind === 'save' && !!answer.hasCriticalChanges

  function choose(reach: Reach) {
    if (reach === 'onlyThis') track('visitModification', 'modifyOnlyThis')
    else if (isCritical)
      track('visitModification', 'modifyAllFollowingWithCritical', { metric1: visits.length })
    else if (visits.length)
      track('visitModification', 'modifyAllFollowingWithChanged', { metric1: visits.length })
    else track('visitModification', 'modifyAllFollowing')
    onChoose(reach)
  }

  const icon = visits.length > 0 && <IconExclamationCircle size={18} />
  return (
    <Dialog
      title={t(`form.schedule.${kind === 'save' ? 'modify' : 'delete'} recurring slot`)}
      cancel={t('functions.close')}
      action={isCritical ? t('form.all following') : t('form.only this')}
      onAction={() => choose(isCritical ? 'allFollowing' : 'onlyThis')}
      isDangerous={kind === 'delete'}
      otherButtons={
        !isCritical && (
          <Button
            variant={icon ? 'outline' : 'default'}
            color={icon ? 'orange' : undefined}
            leftSection={icon}
            onClick={() => choose('allFollowing')}
          >
            {t('form.all following')}
          </Button>
        )
      }
      onClose={onClose}
    >
      <Text>
        {t(
          isCritical
            ? 'form.schedule.critical changes'
            : `form.schedule.${kind === 'save' ? 'modify' : 'delete'} recurring slot info`,
        )}
      </Text>
      {visits.length > 0 && (
        <AlertArea kind="warning">
          <>
            <RichText text={`form.schedule.modified visits ${kind}`} />
            <ul className={classes.visits}>
              {visits.map((visit) => (
                <li key={visit.id}>{lineOf(visit)}</li>
              ))}
            </ul>
          </>
        </AlertArea>
      )}
    </Dialog>
  )
})

/** Asks how far a change reaches in its series; null when the user closes the question. */
export function askAboutSeries(kind: 'save' | 'delete', answer: SeriesAnswer) {
  return new Promise<Reach | null>((resolve) => {
    let chosen: Reach | null = null
    const close = () => hideModal('seriesQuestion')
    showModal(
      <ClientScheduleModal
        kind={kind}
        answer={answer}
        onChoose={(reach) => {
          chosen = reach
          close()
        }}
        onClose={close}
      />,
      'seriesQuestion',
      () => resolve(chosen),
    )
  })
}
