import { Avatar } from '@mantine/core'
import { IconClipboardList } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { Service } from '../../model/service/Service'
import { usePicture } from '../../ui/usePicture'

interface ServicePictureProps {
  service: Service
  size: number
  /** A picture that the user has just chosen. */
  chosen?: string
}

export const ServicePicture = observer(function ServicePicture({
  service,
  size,
  chosen,
}: ServicePictureProps) {
  const stored = usePicture(service.isHasImage() ? `services/${service.id}/imageThumb` : null)
  return (
    <Avatar src={chosen ?? stored} alt="" aria-hidden radius="md" size={size} color="gray">
      <IconClipboardList size={size * 0.65} />
    </Avatar>
  )
})
