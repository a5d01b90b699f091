import { Text, UnstyledButton } from '@mantine/core'
import { IconHandStop, IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateString, onCompanyClock } from '../../../common/dates'
import { t } from '../../../common/texts'
import type { ShareRecord } from '../../../model/report/VisitReport'
import { Dialog } from '../../../ui/dialog'
import { readDuration } from '../../../ui/time/times'
import { TypedField } from '../../../ui/TypedField'
import { carerName, getClockText, getHoursText } from '../frame'
import classes from './BilledCell.module.css'
import { saveBilledMinutes } from './saveBilledMinutes'

/** The billed time of a carer's share of a visit, marked if it was set by hand. */
export const BilledCell = observer(function BilledCell({
  share,
  onChanged,
}: {
  share: ShareRecord
  onChanged: () => void
}) {
  const [isOpen, setOpen] = useState(false)
  const mark = share.billedByHand && (
    <IconHandStop size={14} aria-label={t('reports.billed by hand.by hand')} className={classes.mark} />
  )
  // Either no carer has done the visit, or this user can't set the hours because the carer is in another team.
  if (!share.visitId || !share.nurseId) {
    return (
      <span>
        {mark} {getHoursText(share.billed)}
      </span>
    )
  }
  return (
    <>
      <UnstyledButton
        className={classes.button}
        title={t('reports.billed by hand.change')}
        onClick={() => setOpen(true)}
      >
        {mark}
        {getHoursText(share.billed)}
        <IconPencil size={14} aria-hidden className="doNotPrint" />
      </UnstyledButton>
      {isOpen && <BilledDialog share={share} onClose={() => setOpen(false)} onSaved={onChanged} />}
    </>
  )
})

/** No visit takes longer. */
const mostMinutes = 31 * 24 * 60

const BilledDialog = observer(function BilledDialog({
  share,
  onClose,
  onSaved,
}: {
  share: ShareRecord
  onClose: () => void
  onSaved: () => void
}) {
  const [before] = useState(share.billedByHand ? share.billed : null)
  const [minutes, setMinutes] = useState(before)
  /** The minutes of this user's failed attempts. They may be stored, if only the answer was lost. */
  const [tried, setTried] = useState<(number | null)[]>([])
  const [conflict, setConflict] = useState<{ theirs: number | null } | null>(null)
  const hasTyped = minutes !== before || tried.length > 0

  /** Overwrites a colleague's minutes only once this user has seen them. */
  async function save() {
    const known = [before, ...tried, ...(conflict ? [conflict.theirs] : [])]
    try {
      const found = hasTyped && (await saveBilledMinutes(share, minutes, known))
      if (found) setConflict(found)
      return !found
    } catch (error) {
      setTried([...tried, minutes])
      throw error
    } finally {
      // They may be stored even if the answer was lost.
      onSaved()
    }
  }
  function read(typed: string) {
    const time = readDuration(typed)
    if (typed.trim() && (time === null || time > mostMinutes)) return t('reports.billed by hand.unread')
    setMinutes(time)
    return null
  }
  const { plannedStartTime, plannedEndTime, actualStartTime, actualEndTime, nurseId } = share
  const span = (start: number | null, end: number | null) => `${getClockText(start)}–${getClockText(end)}`
  return (
    <Dialog
      title={t('reports.billed by hand.title', {
        name: carerName(nurseId),
        day: getDateString(onCompanyClock(plannedStartTime)),
      })}
      action={t('functions.save')}
      hasTyped={hasTyped}
      onClose={onClose}
      onAction={save}
      failure={
        conflict &&
        `${t('form.colleague changed')} ${conflict.theirs === null ? t('reports.billed by hand.worked out') : getHoursText(conflict.theirs)}`
      }
    >
      <Text mb="md">
        {t('reports.planned')} {span(plannedStartTime, plannedEndTime)}
        {actualStartTime && (
          <>
            <br />
            {t('reports.reported')} {span(actualStartTime, actualEndTime)}
          </>
        )}
      </Text>
      <TypedField
        label={t('reports.billed by hand.time')}
        description={t('reports.billed by hand.hint')}
        text={minutes === null ? '' : getHoursText(minutes)}
        onType={read}
        placeholder={share.billedByHand ? undefined : getHoursText(share.billed)}
      />
    </Dialog>
  )
})
