import type { Icon } from '@tabler/icons-react'
import { getPropertyCsvValues } from '../../common/properties'
import { ECustomLinksProperty } from '../../common/propertyNames'
import type { TextKey } from '../../common/texts'

/** A place in a menu: a line, or something that the menu draws itself. */
export interface MenuPlace {
  id: string
  /** Who sees it; without roles everybody who sees the menu. */
  roles?: readonly string[]
  /** What must hold besides. */
  isOn?: (role: string | null) => boolean | null
}

/** Something to press. Its element has its id: by it the router names the active page, and a new feature its place. */
export interface MenuEntry extends MenuPlace {
  label: TextKey
  icon?: Icon
  /** Without an address the menu itself knows what to do. */
  to?: string
}

/** What a role finds in a menu. A line stands only between two entries. */
export function entriesFor<E extends MenuPlace>(entries: readonly E[], role: string | null): E[] {
  const shown = entries.filter(
    ({ roles, isOn }) => (!roles || roles.includes(role ?? '')) && (!isOn || isOn(role)),
  )
  return shown.filter(({ id }, place) => id !== 'line' || (place > 0 && shown[place - 1]!.id !== 'line'))
}

export const isEntry = (place: MenuPlace): place is MenuEntry => 'label' in place

/** Any other kind of address could run in the page. One without a kind, which has no colon before its path, is a place of our own. */
const isHarmless = (address: string) => /^(?:(?:https?|mailto|tel):|[^:]+$|[^:]*[/?#])/i.test(address)

/** The organisation's own links, in its order. */
export const getCustomLinks = () =>
  getPropertyCsvValues(ECustomLinksProperty)
    .map((link) => {
      const [name = '', address = ''] = link.split(';')
      return { name, address: address.trim() }
    })
    .filter(({ address }) => isHarmless(address))
