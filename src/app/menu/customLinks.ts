import { getPropertyCsvValues } from '../../common/properties'

/** A browser skips blanks and control characters when it reads what kind of address it has. */
const isCode = (address: string) => /^(javascript|data):/i.test(address.replace(/[^!-\uffff]/g, ''))

/** The organisation's own links, in its order: "Wiki;https://wiki.example.org,Forms;https://forms.example.org". */
export const getCustomLinks = () =>
  getPropertyCsvValues('customLinks')
    .map((link) => {
      const [name = '', address = ''] = link.split(';')
      return { name, address }
    })
    .filter(({ address }) => !isCode(address))
