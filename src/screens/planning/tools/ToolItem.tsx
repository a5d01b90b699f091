import { Menu, Text } from '@mantine/core'

interface ToolItemProps {
  text: string
  /** Why it can't be done now. */
  obstacle: string | null
  isDisabled?: boolean
  onClick: () => void
}

/** An entry of a menu that says why it can't be chosen. */
export const ToolItem = ({ text, obstacle, isDisabled = false, onClick }: ToolItemProps) => (
  <Menu.Item
    disabled={isDisabled || !!obstacle}
    // What has a reason must be readable.
    style={obstacle ? { opacity: 1, color: 'var(--mantine-color-gray-7)' } : undefined}
    onClick={onClick}
  >
    {text}
    {obstacle && <Text size="xs">{obstacle}</Text>}
  </Menu.Item>
)
