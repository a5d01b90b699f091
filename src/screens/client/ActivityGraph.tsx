import { observer } from 'mobx-react-lite'
import { getPropertyValue } from '../../common/properties'
import { EPropertyOrvelaGraphUrlForClient, EPropertyOrvelaToken } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { getActivityAddress } from './activityAddress'
import classes from './ActivityGraph.module.css'

/** How a client moves at home, as the home-sensor service draws it. It knows the client by an id of its own. */
export const ActivityGraph = observer(function ActivityGraph({
  userId,
}: {
  userId: string | null | undefined
}) {
  const address = getActivityAddress(
    getPropertyValue(EPropertyOrvelaGraphUrlForClient),
    userId,
    getPropertyValue(EPropertyOrvelaToken),
  )
  if (!address) return <AlertArea kind="warning">{t('general.activity graph failed')}</AlertArea>
  return <iframe className={classes.graph} src={address} title={t('clients.tabs.activity')} />
})
