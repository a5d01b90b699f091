import type { Icon } from '@tabler/icons-react'
import type { TextKey } from '../../common/texts'

/** Something that a menu offers. What has no address is done by the menu itself. */
export interface MenuEntry {
  /** The id of its element too: by it the router names the active item, and a new feature its place. */
  id: string
  label: TextKey
  icon?: Icon
  to?: string
  /** Who sees it; without roles everybody who sees the menu. */
  roles?: readonly string[]
  /** What must hold besides. */
  isOn?: () => boolean
}

/** Parts what stands above it from what follows. */
export interface MenuLine {
  id: 'line'
  roles?: readonly string[]
}

/** What a role finds in a menu. A line stands only between two entries. */
export function entriesFor<E extends MenuEntry | MenuLine>(entries: readonly E[], role: string | null): E[] {
  const shown = entries.filter(
    (entry) =>
      (!entry.roles || entry.roles.includes(role ?? '')) && (!('isOn' in entry) || entry.isOn?.() !== false),
  )
  return shown.filter(({ id }, place) => id !== 'line' || (place > 0 && shown[place - 1]!.id !== 'line'))
}
