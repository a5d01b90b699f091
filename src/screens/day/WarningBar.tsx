import { Button } from '@mantine/core'
import { IconAlertTriangle, IconCloudOff, IconRefresh } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { connection } from '../../common/connection'
import { t } from '../../common/texts'
import type { CarerDay } from './CarerDay'
import classes from './WarningBar.module.css'

/** At the bottom edge while the day isn't current: why, and the way to try again. */
export const WarningBar = observer(function WarningBar({ day }: { day: CarerDay }) {
  const { warning } = day
  if (!warning) return null
  const Icon = connection.isOffline ? IconCloudOff : IconAlertTriangle
  return (
    <div className={classes.bar} role="status">
      <Icon size={24} className={classes.icon} />
      <span className={classes.words}>{warning}</span>
      <Button variant="white" color="dark" leftSection={<IconRefresh />} onClick={day.refreshVisits}>
        {t('functions.refresh')}
      </Button>
    </div>
  )
})
