import type { ModalProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { DialogFrame } from './DialogFrame'

interface LightboxProps {
  /** What the box shows, for screen readers. */
  label: string
  children: ReactNode
  onClose: () => void
  width?: ModalProps['size']
  closeOnClickOutside?: boolean
}

/** Shows a single thing, such as a picture or the keypad, in a box of the given width. */
export const Lightbox = observer(function Lightbox({ label, width, ...box }: LightboxProps) {
  return <DialogFrame size={width} padding="sm" attributes={{ content: { 'aria-label': label } }} {...box} />
})
