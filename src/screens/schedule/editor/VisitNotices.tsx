import { Button, Popover, Text } from '@mantine/core'
import { IconAlertTriangleFilled } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { getDateTimeString } from '../../../common/dates'
import { getFullName } from '../../../common/names'
import { t } from '../../../common/texts'
import type { Visit } from '../../../model/visit/Visit'
import classes from './VisitSlotEditView.module.css'

/** Says that a visit differs from its series, and how. */
export const ChangedValues = observer(function ChangedValues({ visit }: { visit: Visit }) {
  const [isOpen, setOpen] = useState(false)
  // A save doesn't change the notice, but the names follow when their lists arrive.
  const [opened] = useState(() => visit.clone())
  const changes = opened.getLocalModifications()
  if (!changes.length) return null
  return (
    <div className={classes.changed}>
      <IconAlertTriangleFilled size={18} />
      <Text flex={1}>{t('visits.visit has changed values')}</Text>
      <Popover opened={isOpen} onChange={setOpen} position="bottom-end" withArrow={false} width={360}>
        <Popover.Target>
          <Button
            variant="transparent"
            size="compact-md"
            onClick={() => setOpen(true)}
            onMouseEnter={() => setOpen(true)}
            onMouseLeave={() => setOpen(false)}
          >
            {t('visits.see more info')}
          </Button>
        </Popover.Target>
        <Popover.Dropdown>
          <Text size="sm" fw={650} mb="xs">
            {t('visits.visit has changed values title')}
          </Text>
          {changes.map(({ key, original }) => (
            <Text key={key} size="sm">
              <strong>{key}</strong>: {original}
            </Text>
          ))}
        </Popover.Dropdown>
      </Popover>
    </div>
  )
})

/** Why, by whom and when a visit was cancelled. */
export const Cancellation = observer(function Cancellation({
  visit,
  children,
}: {
  visit: Visit
  children?: ReactNode
}) {
  const user = visit.getCancellationUserId()
  const time = visit.getCancellationTimestamp()
  const rows = [
    [
      t('visits.cancellation.cancellationReason.label'),
      t(`visits.cancellation.cancellationReason.${visit.getCancellationReason() ?? 'OTHER'}`),
    ],
    [t('visits.cancellation.notes'), visit.getCancellationNotes() || '-'],
    [t('visits.cancellation.user'), user && getFullName(user.firstnames, user.lastname)],
    [t('visits.cancellation.time'), time && getDateTimeString(time)],
  ] as const
  return (
    <div className={classes.cancelled}>
      <Text fw={650}>{t('visits.cancellation.visit was cancelled')}</Text>
      {rows.map(
        ([label, value]) =>
          value && (
            <Text key={label}>
              {label}: {value}
            </Text>
          ),
      )}
      {children}
    </div>
  )
})
