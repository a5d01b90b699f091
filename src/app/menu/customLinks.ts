import { getPropertyCsvValues } from '../../common/properties'
import { ECustomLinksProperty } from '../../common/propertyNames'

/** Any other kind of address could run in the page. One without a kind is a place of our own. */
function isHarmless(address: string) {
  const page = 'https://here'
  if (!address || !URL.canParse(address, page)) return false
  return ['http:', 'https:', 'mailto:', 'tel:'].includes(new URL(address, page).protocol)
}

/** The organisation's own links, in its order. */
export const getCustomLinks = () =>
  getPropertyCsvValues(ECustomLinksProperty)
    .map((link) => {
      const [name = '', address = ''] = link.split(';')
      return { name, address: address.trim() }
    })
    .filter(({ address }) => isHarmless(address))
