import { Avatar, type AvatarProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { getFullName } from '../common/names'
import { usePicture } from './usePicture'

interface PersonAvatarProps extends Omit<AvatarProps, 'src' | 'alt' | 'name' | 'children'> {
  /** The first part of the picture's path. */
  kind: 'clients' | 'nurses' | 'managers' | 'admins' | 'superAdmins' | 'clientcoordinators' | 'enquiryAdmins'
  person: {
    id?: number | null
    firstnames?: string | null
    lastname?: string | null
    hasImage?: boolean | null
  }
  /** Shows the full picture instead of the thumbnail. */
  isLarge?: boolean
}

const look = () => ({
  root: { '--avatar-bg': 'var(--mantine-color-gray-2)', '--avatar-color': 'var(--mantine-color-gray-7)' },
})

/** The picture of a client or a member of staff, or else their initials in the order of the name next to it. */
export const PersonAvatar = observer(function PersonAvatar({
  kind,
  person: { id, firstnames, lastname, hasImage },
  isLarge,
  ...avatar
}: PersonAvatarProps) {
  const picture = usePicture(id && hasImage ? `${kind}/${id}/${isLarge ? 'image' : 'imageThumb'}` : null)
  const initials = getFullName(firstnames?.trim()[0], lastname?.trim()[0]).replace(' ', '').toUpperCase()
  return (
    <Avatar src={picture} alt="" aria-hidden radius="50%" vars={look} {...avatar}>
      {initials || undefined}
    </Avatar>
  )
})
