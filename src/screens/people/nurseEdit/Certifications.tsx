import { ActionIcon, Anchor, Badge, Button, Text, Tooltip } from '@mantine/core'
import { IconPencil, IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { now } from '../../../common/clock'
import { getDateFromModelDateString, getDateStart, getDateString } from '../../../common/dates'
import { isValidOn } from '../../../common/suitability'
import { t } from '../../../common/texts'
import type { CarerCertificationRecord } from '../../../model/user/UserRecord'
import { RemoveButton } from '../rows/RemoveButton'
import classes from '../rows/rows.module.css'
import { CertificationDialog } from './CertificationDialog'

interface CertificationsProps {
  /** Null for a new carer, who has no files yet. */
  carerId: number | null
  value: readonly CarerCertificationRecord[]
  onChange: (held: CarerCertificationRecord[]) => void
}

/** A day that was typed is a text until it is saved. */
const toTime = (day: number | string | null) =>
  typeof day === 'string' ? Number(getDateFromModelDateString(day)) : day
const dayText = (day: number | null) => (day ? getDateString(toTime(day)!) : '')

/** The certifications that a carer holds. They are saved with the carer. */
export const Certifications = observer(function Certifications({
  carerId,
  value,
  onChange,
}: CertificationsProps) {
  const [edited, setEdited] = useState<CarerCertificationRecord | 'new' | null>(null)
  return (
    <div className={classes.list}>
      {!value.length && <Text c="dimmed">{t('people.carer.no certifications')}</Text>}
      {value.map((held, place) => {
        const name = held.certification.name ?? ''
        const hasExpired = !isValidOn({ expires: toTime(held.expires) }, Number(getDateStart(now())))
        return (
          <div key={held.id ?? `new ${place}`} className={classes.row}>
            <Anchor component="button" type="button" className={classes.name} onClick={() => setEdited(held)}>
              {name}
            </Anchor>
            <Text className={classes.rest}>
              {[dayText(held.date), dayText(held.expires)].filter(Boolean).join(' – ')}
            </Text>
            {hasExpired && <Badge color="orange">{t('people.carer.expired')}</Badge>}
            <Tooltip label={t('functions.edit')}>
              <ActionIcon aria-label={`${t('functions.edit')}: ${name}`} onClick={() => setEdited(held)}>
                <IconPencil size={18} />
              </ActionIcon>
            </Tooltip>
            <RemoveButton name={name} onClick={() => onChange(value.filter((one) => one !== held))} />
          </div>
        )
      })}
      <Button
        variant="default"
        className={classes.add}
        leftSection={<IconPlus size={18} />}
        onClick={() => setEdited('new')}
      >
        {t('people.carer.add certification')}
      </Button>
      {edited && (
        <CertificationDialog
          carerId={carerId}
          held={edited === 'new' ? undefined : edited}
          others={value.filter((one) => one !== edited).map(({ certification }) => certification.id)}
          onClose={() => setEdited(null)}
          onDone={(record) =>
            onChange(
              edited === 'new' ? [...value, record] : value.map((one) => (one === edited ? record : one)),
            )
          }
        />
      )}
    </div>
  )
})
