import { Button, Group, Modal, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { leaveQuestion } from '../common/navigation/leaving'
import { t } from '../common/texts'
import { vl } from '../common/vl'

/** Asks before unsaved changes are dropped. */
export const LeaveDialog = observer(function LeaveDialog() {
  const { answer } = leaveQuestion
  return (
    <Modal
      opened={Boolean(answer)}
      onClose={() => answer?.(false)}
      title={t('form.do you want to leave page')}
      zIndex={30_000}
    >
      <Text>{vl.dirtyMessage ?? t('form.you have unsaved changes to this page')}</Text>
      <Group justify="flex-end" mt="lg">
        <Button variant="default" data-autofocus onClick={() => answer?.(false)}>
          {t('functions.back')}
        </Button>
        <Button color="red" onClick={() => answer?.(true)}>
          {t('form.leave without saving')}
        </Button>
      </Group>
    </Modal>
  )
})
