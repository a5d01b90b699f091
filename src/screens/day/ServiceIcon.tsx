import { IconClipboardList } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { Service } from '../../model/service/Service'
import { usePicture } from '../../ui/usePicture'
import classes from './ServiceIcon.module.css'

interface ServiceIconProps {
  service: Service | undefined
  /** There is no name beside the icon, so the icon needs a label. */
  isAlone?: boolean
}

/** The picture of a visit's service, or a general icon if it has none or there is no network. */
export const ServiceIcon = observer(function ServiceIcon({ service, isAlone }: ServiceIconProps) {
  const picture = usePicture(service?.isHasImage() ? `services/${service.id}/imageThumb` : null)
  const [broken, setBroken] = useState<string>()
  const name = (isAlone && service?.getLocalizedName()) || ''
  if (!picture || picture === broken)
    return <IconClipboardList className={classes.icon} aria-label={name} aria-hidden={!name} />
  return <img className={classes.icon} src={picture} alt={name} onError={() => setBroken(picture)} />
})
