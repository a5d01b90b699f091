import { Button } from '@mantine/core'
import { IconAlertTriangle, IconCloudOff, IconRefresh } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { connection } from '../../common/connection'
import { t } from '../../common/texts'
import { usePageMark } from '../../ui/usePageMark'
import type { CarerDay } from './CarerDay'
import classes from './WarningBar.module.css'

/** Shows while the day isn't current. */
export const WarningBar = observer(function WarningBar({ day }: { day: CarerDay }) {
  return <RefreshBar warning={day.warning} onRefresh={day.refreshVisits} />
})

interface RefreshBarProps {
  warning: string | null
  onRefresh: () => void
}

/** A bar at the bottom edge while the data may be old. It says why, and has a button to refresh. */
export const RefreshBar = observer(function RefreshBar({ warning, onRefresh }: RefreshBarProps) {
  usePageMark('warning', Boolean(warning))
  if (!warning) return null
  const Icon = connection.isOffline ? IconCloudOff : IconAlertTriangle
  return (
    <div className={classes.bar} role="status">
      <Icon size={24} className={classes.icon} />
      <span className={classes.words}>{warning}</span>
      <Button variant="white" color="dark" leftSection={<IconRefresh />} onClick={onRefresh}>
        {t('functions.refresh')}
      </Button>
    </div>
  )
})
