import {
  IconAlertCircleFilled,
  IconArrowsExchange,
  IconChevronRight,
  IconCircleCheckFilled,
  IconCloudUp,
  IconPin,
  type TablerIcon,
} from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t, type TextKey } from '../../common/texts'
import type { Accessory } from './visitRowRules'

const signs: Record<Accessory, { Icon: TablerIcon; color: string; fill?: string; label?: TextKey }> = {
  error: { Icon: IconAlertCircleFilled, color: 'var(--mantine-color-red-6)', label: 'general.error' },
  unsent: { Icon: IconCloudUp, color: 'var(--vl-unsent)', label: 'visits.not sent' },
  processing: { Icon: IconArrowsExchange, color: 'var(--vl-unsent)', label: 'visits.processing' },
  note: {
    Icon: IconPin,
    color: 'var(--mantine-color-yellow-8)',
    fill: 'var(--mantine-color-yellow-3)',
    label: 'visits.client notes.pinned note',
  },
  complete: { Icon: IconCircleCheckFilled, color: 'var(--vl-dot-ok)', label: 'visits.statusOK' },
  open: { Icon: IconChevronRight, color: 'var(--vl-dimmed)' },
}

/** What matters most about a visit, at the right of its row. */
export const RowSign = observer(function RowSign({ accessory }: { accessory: Accessory }) {
  const { Icon, color, fill, label } = signs[accessory]
  return (
    <Icon size={30} style={{ color, fill }} role="img" aria-label={label && t(label)} aria-hidden={!label} />
  )
})
