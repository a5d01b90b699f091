import { ActionIcon, Tooltip } from '@mantine/core'
import { IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'

interface RemoveButtonProps {
  /** The name of the entry that the button removes. */
  name: string
  onClick: () => void
}

export const RemoveButton = observer(function RemoveButton({ name, onClick }: RemoveButtonProps) {
  return (
    <Tooltip label={t('functions.remove')}>
      <ActionIcon aria-label={`${t('functions.remove')}: ${name}`} onClick={onClick}>
        <IconX size={18} />
      </ActionIcon>
    </Tooltip>
  )
})
