import { getFullName } from '../../common/names'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'

/** A person as returned by the people search. Clients and staff have separate ids, so only `_type` tells whose it is. */
export interface Person {
  id: number
  firstnames: string
  lastname: string
  phonenumbers?: { phoneMobile?: string | null } | null
  /** "client" for clients, any other text for staff. */
  _type?: string
}

/** How the people search shows a person, both in its results and once chosen. */
export function getPersonLabel(person: Person, showMobile = false) {
  const list = person._type === 'client' ? vl.clientCollection : vl.nurseCollection
  const notes = [
    showMobile && (person.phonenumbers?.phoneMobile || t('messages.no sms number')),
    person._type && t(person._type === 'client' ? 'clients.client' : 'nurses.nurse'),
  ]
  return [
    list?.findDistinctName(person.id) ?? getFullName(person.firstnames, person.lastname),
    ...notes.filter(Boolean).map((note) => `(${note})`),
  ].join(' ')
}
