import { Group, Loader, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { isPropertyEnabled } from '../../../common/properties'
import { EPropertyEnablePythonOptimization } from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import type { DayBoard } from '../DayBoard'
import { followOptimizations, isBeingAssigned } from './followOptimizations'

/** Says that a smart assignment of the shown day and teams is under way. */
export const CurrentlyRunningOptimizationView = observer(function CurrentlyRunningOptimizationView({
  board,
}: {
  board: DayBoard
}) {
  const isOffered = isPropertyEnabled(EPropertyEnablePythonOptimization)
  useEffect(() => (isOffered ? followOptimizations(board) : undefined), [board, isOffered])
  if (!isOffered || !isBeingAssigned(board)) return null
  return (
    <Group gap="sm" wrap="nowrap" role="status">
      <Loader size="xs" />
      <Text>{t('optimization.currently running')}</Text>
    </Group>
  )
})
