import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../common/texts'
import { Dialog } from '../../ui/dialog'

interface AddUserDialogProps {
  onAdd: (username: string) => void
  onClose: () => void
}

export const AddUserDialog = observer(function AddUserDialog({ onAdd, onClose }: AddUserDialogProps) {
  const [username, setUsername] = useState('')
  return (
    <Dialog
      title={t('login.set customer name')}
      action={t('functions.add')}
      onAction={() => {
        const name = username.trim()
        if (name) onAdd(name)
        return Boolean(name)
      }}
      onClose={onClose}
    >
      <TextInput
        aria-label={t('login.set customer name')}
        placeholder={t('general.username')}
        inputMode="email"
        autoCapitalize="none"
        autoCorrect="off"
        autoComplete="username"
        value={username}
        onChange={(event) => setUsername(event.currentTarget.value)}
      />
    </Dialog>
  )
})
