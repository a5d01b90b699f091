import { Button, Text } from '@mantine/core'
import { IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getDateString, getShortTimeString } from '../../../common/dates'
import type { RequestError } from '../../../common/http'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'
import {
  isOnlyForAllFollowing,
  parseStayingValues,
  parseVisitsDropped,
  parseVisitsForDelete,
  parseVisitsForSave,
} from '../../../model/visit/visitAnswers'
import { track } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { askWith, Dialog } from '../../../ui/dialog'
import { RichText } from '../../../ui/RichText'
import classes from './ClientScheduleModal.module.css'

export type Reach = 'onlyThis' | 'allFollowing'

export interface ClientScheduleModalProps {
  kind: 'save' | 'delete'
  /** The visit that is changed or deleted. */
  visit: Visit
  /** The back end's own question (status 409), with the visits that it is about. */
  question: RequestError
  onChoose: (reach: Reach) => void
  onClose: () => void
}

function lineOf(visit: Visit) {
  const time = (moment: number | null | undefined) => getShortTimeString(moment, '-')
  const start = visit.getStartTime()
  const carer = vl.nurseCollection?.findDistinctName(visit.getCarerId()) ?? ''
  const day = start == null ? '' : getDateString(start)
  return `${day} (${time(start)} - ${time(visit.getEndTime())}) ${carer}`
}

/** The other visits that a change to all following ones affects: a text and its visits, sorted by start, for each kind. */
export function affectedVisits(kind: 'save' | 'delete', question: RequestError) {
  const lists =
    kind === 'delete'
      ? ([['form.schedule.modified visits delete', parseVisitsForDelete(question)]] as const)
      : ([
          ['form.schedule.modified visits save', parseVisitsForSave(question)],
          ['form.schedule.dropped visits save', parseVisitsDropped(question)],
        ] as const)
  for (const [, visits] of lists) visits.sort()
  return lists.filter(([, visits]) => visits.length > 0)
}

/** @public */
export const ClientScheduleModal = observer(function ClientScheduleModal({
  kind,
  visit,
  question,
  onChoose,
  onClose,
}: ClientScheduleModalProps) {
  const affected = affectedVisits(kind, question)
  const count = affected.reduce((sum, [, visits]) => sum + visits.length, 0)
  const isCritical = kind === 'save' && isOnlyForAllFollowing(question)

  function choose(reach: Reach) {
    if (reach === 'onlyThis') track('visitModification', 'modifyOnlyThis')
    else if (isCritical) track('visitModification', 'modifyAllFollowingWithCritical', { metric1: count })
    else if (count) track('visitModification', 'modifyAllFollowingWithChanged', { metric1: count })
    else track('visitModification', 'modifyAllFollowing')
    onChoose(reach)
  }

  const client = vl.clientCollection?.findDistinctName(visit.getClientId())
  const icon = count > 0 && <IconExclamationCircle size={18} />
  return (
    <Dialog
      title={t(`form.schedule.${kind === 'save' ? 'modify' : 'delete'} recurring slot`)}
      cancel="functions.close"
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
      {/* On a slow network, the user may have gone on to another client. */}
      <Text fw={650}>{[client, lineOf(visit)].filter(Boolean).join(', ')}</Text>
      <Text>
        {t(
          isCritical
            ? 'form.schedule.critical changes'
            : `form.schedule.${kind === 'save' ? 'modify' : 'delete'} recurring slot info`,
        )}
      </Text>
      {parseStayingValues(question).map(([what, from]) => (
        <Text key={what}>{t(`form.schedule.staying ${what}`, { date: getDateString(from) })}</Text>
      ))}
      {affected.map(([text, visits]) => (
        <AlertArea key={text} kind="warning">
          <>
            <RichText text={text} />
            <ul className={classes.visits}>
              {visits.map((visit) => (
                <li key={visit.id}>{lineOf(visit)}</li>
              ))}
            </ul>
          </>
        </AlertArea>
      ))}
    </Dialog>
  )
})

/** Asks how far a change reaches in its series; null when the user closes the question. */
export const askAboutSeries = (kind: 'save' | 'delete', visit: Visit, question: RequestError) =>
  askWith<Reach>('seriesQuestion', (answer) => (
    <ClientScheduleModal
      kind={kind}
      visit={visit}
      question={question}
      onChoose={answer}
      onClose={() => answer(null)}
    />
  ))
