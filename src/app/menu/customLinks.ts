import { getPropertyCsvValues } from '../../common/properties'
import { ECustomLinksProperty } from '../../common/propertyNames'

/** A browser skips blanks and control characters when it reads what kind of address it has. */
const isCode = (address: string) => /^(javascript|data):/i.test(address.replace(/[^!-\uffff]/g, ''))

/** The organisation's own links, in its order. */
export const getCustomLinks = () =>
  getPropertyCsvValues(ECustomLinksProperty)
    .map((link) => {
      const [name = '', address = ''] = link.split(';')
      return { name, address }
    })
    .filter(({ address }) => !isCode(address))
