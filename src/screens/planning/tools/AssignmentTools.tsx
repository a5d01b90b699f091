import { Button, Menu, Text } from '@mantine/core'
import { IconChevronDown, IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { trackFault } from '../../../common/errorReports'
import { isPropertyEnabled } from '../../../common/properties'
import {
  EPropertyEnablePythonOptimization,
  EUserPropertyDefaultOptimizationSelection,
} from '../../../common/propertyNames'
import { t } from '../../../common/texts'
import { getUserProperty } from '../../../model/settings/userProperties'
import { getUserSettings } from '../../../model/sharedData'
import { clearAll, showWarning } from '../../../ui/toasts'
import { DayBoard } from '../DayBoard'
import type { WeekBoard } from '../WeekBoard'
import {
  EOptimize,
  EOptimizeAll,
  EOptimizeCopyVisits,
  EOptimizePreferred,
  methods,
  optimize,
  optimizeAll,
  optimizePreferred,
  type Method,
} from './assignVisits'
import { getOpenDays } from './openDays'
import { openAssignmentHelp } from './VisitAssignmentToolsPopup'
import { openCopyDialog } from './VisitSuggestionView'

/** Copying a day is missing here: it has a dialog of its own. */
const runs = { [EOptimizeAll]: optimizeAll, [EOptimizePreferred]: optimizePreferred, [EOptimize]: optimize }

/** Assigns many visits at once: a menu of methods, and a button for the last method that succeeded. */
export const AssignmentTools = observer(function AssignmentTools({ board }: { board: DayBoard | WeekBoard }) {
  const [isRunning, setRunning] = useState(false)
  const day = board instanceof DayBoard ? board : null
  const obstacle = getObstacle(board)
  const copyObstacle = obstacle ?? (day && getCopyObstacle(day))
  const remembered = getUserProperty(EUserPropertyDefaultOptimizationSelection) as Method | undefined
  const quick = day && remembered && Object.hasOwn(methods, remembered) ? remembered : null

  useEffect(() => {
    // Without the user's settings no method is remembered.
    getUserSettings().catch(trackFault)
  }, [])

  async function assign(method: Method) {
    // Messages from an earlier run no longer apply.
    clearAll()
    const reason = method === EOptimizeCopyVisits ? copyObstacle : obstacle
    if (reason) return showWarning(reason)
    if (method === EOptimizeCopyVisits) return day ? openCopyDialog(day) : undefined
    setRunning(true)
    await runs[method](board)
    setRunning(false)
  }

  const item = (method: Method, text: string, reason = obstacle) => (
    <ToolItem text={text} obstacle={reason} onClick={() => void assign(method)} />
  )

  return (
    <Button.Group>
      {quick && (
        <Button variant="default" loading={isRunning} onClick={() => void assign(quick)}>
          {t(methods[quick])}
        </Button>
      )}
      <Menu width={320}>
        <Menu.Target>
          <Button
            variant="default"
            px={quick ? 'xs' : undefined}
            loading={isRunning && !quick}
            disabled={isRunning && !!quick}
            aria-label={t('optimization.optimization placeholder')}
            rightSection={quick ? undefined : <IconChevronDown size={18} />}
          >
            {quick ? <IconChevronDown size={18} /> : t('optimization.optimization placeholder')}
          </Button>
        </Menu.Target>
        <Menu.Dropdown>
          {day && item(EOptimizeAll, t('optimization.optimize all'))}
          {item(EOptimizePreferred, t('optimization.optimize preferred'))}
          {day && item(EOptimizeCopyVisits, t('visits.copy visits short'), copyObstacle)}
          {day &&
            isPropertyEnabled(EPropertyEnablePythonOptimization) &&
            item(EOptimize, t('optimization.python optimization'))}
          <Menu.Divider />
          <Menu.Item
            leftSection={<IconExclamationCircle size={18} />}
            onClick={() => openAssignmentHelp(board)}
          >
            {t('helper.show')}
          </Menu.Item>
        </Menu.Dropdown>
      </Menu>
    </Button.Group>
  )
})

/** Why no tool may change the board. */
export const getObstacle = (board: DayBoard | WeekBoard) =>
  getOpenDays(board) ? null : t('optimization.past days closed')

/** Why no other day can be copied onto this one. */
const getCopyObstacle = ({ state, visits }: DayBoard) =>
  state !== 'ready' || visits.hasStartedVisits() ? t('optimization.copy needs untouched day') : null

interface ToolItemProps {
  text: string
  /** Why the entry can't be chosen now. */
  obstacle: string | null
  isDisabled?: boolean
  onClick: () => void
}

/** A menu entry that says why it can't be chosen. */
export const ToolItem = ({ text, obstacle, isDisabled = false, onClick }: ToolItemProps) => (
  <Menu.Item
    disabled={isDisabled || !!obstacle}
    // The reason must be readable.
    style={obstacle ? { opacity: 1, color: 'var(--mantine-color-gray-7)' } : undefined}
    onClick={onClick}
  >
    {text}
    {obstacle && <Text size="xs">{obstacle}</Text>}
  </Menu.Item>
)
