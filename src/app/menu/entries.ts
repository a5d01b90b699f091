import type { Icon } from '@tabler/icons-react'
import { getPropertyCsvValues } from '../../common/properties'
import { ECustomLinksProperty } from '../../common/propertyNames'
import type { TextKey } from '../../common/texts'

/** A place in a menu: a line, or something that the menu draws itself. */
export interface MenuPlace {
  id: string
  /** The roles that see it. Without roles, everybody who sees the menu. */
  roles?: readonly string[]
  /** A further condition. */
  isOn?: (role: string | null) => boolean | null
}

/**
 * A menu item that can be pressed. Its id is also that of its element: the router uses it to mark the active page, and
 * new features to place their dots.
 */
export interface MenuEntry extends MenuPlace {
  label: TextKey
  icon?: Icon
  /** Without an address, the menu itself handles the press. */
  to?: string
}

/** The entries of a menu that a role sees. A line never comes first or directly after another line. */
export function entriesFor<E extends MenuPlace>(entries: readonly E[], role: string | null): E[] {
  const shown = entries.filter(
    ({ roles, isOn }) => (!roles || roles.includes(role ?? '')) && (!isOn || isOn(role)),
  )
  return shown.filter(({ id }, place) => id !== 'line' || (place > 0 && shown[place - 1]!.id !== 'line'))
}

export const isEntry = (place: MenuPlace): place is MenuEntry => 'label' in place

/**
 * Any other kind of address could run code in the page. An address without a scheme, and so without a colon before its
 * path, is on our own site.
 */
const isHarmless = (address: string) => /^(?:(?:https?|mailto|tel):|[^:]+$|[^:]*[/?#])/i.test(address)

/** The organisation's own links, in its order. */
export const getCustomLinks = () =>
  getPropertyCsvValues(ECustomLinksProperty)
    .map((link) => {
      const [name = '', address = ''] = link.split(';')
      return { name, address: address.trim() }
    })
    .filter(({ address }) => isHarmless(address))
