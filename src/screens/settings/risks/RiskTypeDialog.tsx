import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { makeMark } from '../../../common/session'
import { t } from '../../../common/texts'
import { Dialog } from '../../../ui/dialog'

interface RiskTypeDialogProps {
  /** Empty for a new risk. */
  name: string
  /** `once` marks repeated tries to save the same name. */
  onSave: (name: string, once: string) => Promise<void>
  onClose: () => void
}

export const RiskTypeDialog = observer(function RiskTypeDialog({
  name,
  onSave,
  onClose,
}: RiskTypeDialogProps) {
  const [{ typed, once }, setTyped] = useState(() => ({ typed: name, once: makeMark() }))
  return (
    <Dialog
      title={t(name ? 'settings.risks.edit' : 'settings.risks.add')}
      action={t('functions.save')}
      hasTyped={typed !== name}
      isActionDisabled={!typed.trim()}
      onAction={() => onSave(typed.trim(), once)}
      onClose={onClose}
    >
      <TextInput
        label={t('settings.risks.name')}
        autoComplete="off"
        maxLength={100}
        value={typed}
        onChange={(event) => setTyped({ typed: event.currentTarget.value, once: makeMark() })}
      />
    </Dialog>
  )
})
