import { Badge } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { now } from '../../../common/clock'
import {
  getDateFromModelDateString,
  getDateStart,
  getDateString,
  onCompanyClock,
} from '../../../common/dates'
import { isValidOn } from '../../../common/suitability'
import { t } from '../../../common/texts'
import type { CarerCertificationRecord } from '../../../model/user/UserRecord'
import { EditableList, putRow } from '../rows/EditableList'
import { CertificationDialog } from './CertificationDialog'

interface CertificationsProps {
  /** Null for a new carer, who has no files yet. */
  carerId: number | null
  value: readonly CarerCertificationRecord[]
  onChange: (held: CarerCertificationRecord[]) => void
}

/** A day that was typed is text until it is saved. */
const toTime = (day: number | string | null) =>
  typeof day === 'string' ? Number(getDateFromModelDateString(day)) : day && onCompanyClock(day)
const dayText = (day: number | null) => (day ? getDateString(toTime(day)!) : '')

/** A carer's certifications, which are saved with the carer. */
export const Certifications = observer(function Certifications({
  carerId,
  value,
  onChange,
}: CertificationsProps) {
  const today = Number(getDateStart(now()))
  return (
    <EditableList
      rows={value}
      nameOf={({ certification }) => certification.name ?? ''}
      textOf={({ date, expires }) => [dayText(date), dayText(expires)].filter(Boolean).join(' – ')}
      signOf={({ expires }) =>
        !isValidOn({ expires: toTime(expires) }, today) && (
          <Badge color="orange">{t('people.carer.expired')}</Badge>
        )
      }
      empty={t('people.carer.no certifications')}
      add={t('people.carer.add certification')}
      editor={(edited, onClose) => (
        <CertificationDialog
          carerId={carerId}
          held={edited}
          others={value.filter((one) => one !== edited).map(({ certification }) => certification.id)}
          onClose={onClose}
          onDone={(record) => onChange(putRow(value, edited, record))}
        />
      )}
      onRemove={(held) => onChange(value.filter((one) => one !== held))}
    />
  )
})
