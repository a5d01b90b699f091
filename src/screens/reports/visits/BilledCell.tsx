import { NumberInput, Text, UnstyledButton } from '@mantine/core'
import { IconHandStop, IconPencil } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateString, getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { Dialog } from '../../../ui/dialog'
import { carerName, getHoursText } from '../frame'
import type { Share } from '../requests'
import classes from './BilledCell.module.css'
import { saveBilledMinutes } from './saveBilledMinutes'

/** The billed time of a carer's share of a visit. Set by hand it is marked. */
export const BilledCell = observer(function BilledCell({
  share,
  onChanged,
}: {
  share: Share
  onChanged: () => void
}) {
  const [isOpen, setOpen] = useState(false)
  const mark = share.billedByHand && (
    <IconHandStop size={14} aria-label={t('reports.billed by hand.by hand')} className={classes.mark} />
  )
  // Nobody has done it, or it is a carer of another team, whose hours are not this user's to set.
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

/** Nobody is at a client's for longer. */
const mostMinutes = 31 * 24 * 60

const BilledDialog = observer(function BilledDialog({
  share,
  onClose,
  onSaved,
}: {
  share: Share
  onClose: () => void
  onSaved: () => void
}) {
  const [minutes, setMinutes] = useState<number | string>(share.billedByHand ? share.billed : '')
  const { plannedStartTime, plannedEndTime, actualStartTime, actualEndTime, nurseId } = share
  const span = (start: number | null, end: number | null) =>
    `${getShortTimeString(start, '')}–${getShortTimeString(end, '')}`
  return (
    <Dialog
      title={t('reports.billed by hand.title', {
        name: carerName(nurseId),
        day: getDateString(plannedStartTime),
      })}
      action={t('functions.save')}
      onClose={onClose}
      onAction={async () => {
        await saveBilledMinutes(share, minutes === '' ? null : Number(minutes))
        onSaved()
      }}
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
      <NumberInput
        label={t('reports.billed by hand.minutes')}
        description={t('reports.billed by hand.hint')}
        value={minutes}
        onChange={setMinutes}
        min={0}
        max={mostMinutes}
        clampBehavior="strict"
        allowDecimal={false}
        allowNegative={false}
        placeholder={share.billedByHand ? undefined : String(share.billed)}
      />
    </Dialog>
  )
})
