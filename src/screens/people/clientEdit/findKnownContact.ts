import type { Client } from '../../../model/client/Client'
import type { Contact } from '../../../model/user/Contact'
import type { User } from '../../../model/user/User'

const same = (one: string | null | undefined, other: string | null | undefined) =>
  !!one?.trim() && one.trim().toLowerCase() === other?.trim().toLowerCase()

/** Somebody who is a contact already, of another client, by what has been typed so far. */
export function findKnownContact(users: Iterable<User>, typed: Contact, client: Client) {
  const held = new Set(client.get('contacts').map(({ id }) => id))
  const phone = ({ attributes }: User | Contact) => attributes.phonenumbers?.phoneMobile
  return [...users].find(
    (user) =>
      user.get('role') === 'contact' &&
      !held.has(user.id) &&
      (same(user.get('email'), typed.get('email')) ||
        same(phone(user), phone(typed)) ||
        (same(user.get('lastname'), typed.get('lastname')) &&
          same(user.get('firstnames'), typed.get('firstnames')))),
  )
}
