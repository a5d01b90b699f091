import { Stack, Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyEnablePythonOptimization } from '../../../common/propertyNames'
import { t, type TextKey } from '../../../common/texts'
import { Dialog } from '../../../ui/dialog'
import type { Board } from '../Board'
import { openToolDialog } from './openToolDialog'

const sections: [title: TextKey, content: TextKey][] = [
  ['optimization.info texts.optimize preferred title', 'optimization.info texts.optimize preferred content'],
  ['optimization.info texts.optimize all title', 'optimization.info texts.optimize all content'],
  ['visits.copy visits short', 'optimization.info texts.copy visits content'],
]
const smartSection: (typeof sections)[number] = [
  'optimization.info texts.python optimization title',
  'optimization.info texts.python optimization content',
]

const VisitAssignmentToolsPopup = observer(function VisitAssignmentToolsPopup({
  onClose,
}: {
  onClose: () => void
}) {
  const shown = isPropertyEnabled(EPropertyEnablePythonOptimization) ? [...sections, smartSection] : sections
  return (
    <Dialog title={t('optimization.info texts.title')} onClose={onClose}>
      <Stack gap="lg">
        {shown.map(([title, content]) => (
          <div key={title}>
            <Title order={4}>{t(title)}</Title>
            <Text>{t(content)}</Text>
          </div>
        ))}
      </Stack>
    </Dialog>
  )
})

export const openAssignmentHelp = (board: Board) =>
  openToolDialog(board, 'VisitAssignmentToolsPopup', (close) => <VisitAssignmentToolsPopup onClose={close} />)
