import { Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { leaveQuestion } from '../common/navigation/leaving'
import { t } from '../common/texts'
import { vl } from '../common/vl'
import { Dialog } from '../ui/dialog'

/** Asks before unsaved changes are dropped. */
export const LeaveDialog = observer(function LeaveDialog() {
  const { answer } = leaveQuestion
  if (!answer) return null
  return (
    <Dialog
      title={t('form.do you want to leave page')}
      action={t('form.leave without saving')}
      isDangerous
      cancel="functions.back"
      onAction={() => answer(true)}
      onClose={() => answer(false)}
    >
      <Text>{vl.dirtyMessage ?? t('form.you have unsaved changes to this page')}</Text>
    </Dialog>
  )
})
