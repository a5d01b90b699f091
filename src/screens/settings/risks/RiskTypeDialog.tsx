import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { Dialog } from '../../../ui/dialog'

interface RiskTypeDialogProps {
  /** Empty for a new risk. */
  name: string
  onSave: (name: string) => Promise<void>
  onClose: () => void
}

export const RiskTypeDialog = observer(function RiskTypeDialog({
  name,
  onSave,
  onClose,
}: RiskTypeDialogProps) {
  const [typed, setTyped] = useState(name)
  return (
    <Dialog
      title={t(name ? 'settings.risks.edit' : 'settings.risks.add')}
      action={t('functions.save')}
      hasTyped={typed !== name}
      isActionDisabled={!typed.trim()}
      onAction={() => onSave(typed.trim())}
      onClose={onClose}
    >
      <TextInput
        label={t('settings.risks.name')}
        autoComplete="off"
        maxLength={100}
        value={typed}
        onChange={(event) => setTyped(event.currentTarget.value)}
      />
    </Dialog>
  )
})
