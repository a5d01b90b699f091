import { getPropertyCsvValues } from '../../common/properties'
import { ECustomLinksProperty } from '../../common/propertyNames'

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
