import { IconMapPin } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import type { Client } from '../../model/client/Client'
import type { Visit } from '../../model/visit/Visit'
import { getTaskAddress, getVisitAddress } from '../../model/visit/visitLines'
import { openOutside } from '../../platform/links'
import classes from './VisitRow.module.css'
import { getMapLink } from './visitRowRules'

interface VisitAddressProps {
  visit: Visit
  client: Client | undefined
  /** Nobody has to go there any more. */
  isOver: boolean
}

/** Where the visit takes place; a tap opens the phone's map. */
export const VisitAddress = observer(function VisitAddress({ visit, client, isOver }: VisitAddressProps) {
  const isTask = visit.isTask()
  if (!isTask && !client) return <div className={classes.line}>{t('general.loading')}</div>
  const address = isTask ? getTaskAddress(visit) : getVisitAddress(visit, client)
  const link = getMapLink(visit, client)
  if (!address) return null
  const words = (
    <>
      <IconMapPin aria-hidden />
      <span>{address}</span>
    </>
  )
  if (!link || isOver) return <div className={classes.line}>{words}</div>
  return (
    <button type="button" className={`${classes.line} ${classes.address}`} onClick={() => openOutside(link)}>
      {words}
    </button>
  )
})
