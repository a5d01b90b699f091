import type { FastifyRequest } from 'fastify'
import type { Backend } from './backend'
import { asText } from './fields'
import { letters } from './letters'
import type { Account, StoredPerson } from './people'
import { Refusal } from './refusal'
import { checkNewSecret, secretDigest } from './secret'

interface Edited {
  stored: Account | null
  account: Pick<Account, 'role' | 'username' | 'clients'> & { person: StoredPerson }
  /** The new password or PIN; null keeps the current one. */
  password: unknown
  request: FastifyRequest
}

/** Where an invitation goes. */
const addressOf = ({ email, phonenumbers }: StoredPerson) => email || phonenumbers.phoneMobile

const maySignIn = (account: Pick<Account, 'username' | 'person'> | null) =>
  !!account?.username && !!account.person?.enabled

/**
 * Saves the record of a person who may sign in. People without a password are invited to choose one; carers get a PIN
 * instead.
 */
export function accountSaves(backend: Backend) {
  const { people, sessions } = backend
  const { invite } = letters(backend)

  return ({ stored, account: edited, password, request }: Edited) => {
    const { role, person } = edited
    const secret = password == null ? null : asText(password)
    if (secret !== null) checkNewSecret(secret, role === 'ROLE_CARER')
    const account = people.save({
      ...(stored ?? { secret: null, expired: false }),
      ...(secret === null ? {} : { secret: secretDigest(secret), expired: false }),
      ...edited,
    })
    const isNewAddress = !stored?.person || addressOf(person) !== addressOf(stored.person)
    // Archived people who come back have to sign in again: a phone may have been lost meanwhile.
    if (secret !== null || !person.enabled) sessions.endOthersOf(account.id, request)
    else if (isNewAddress) sessions.spendKeysOf(account.id)
    if (secret !== null) sessions.wrongTries.forget(account.id)
    const isInvited = role !== 'ROLE_CARER' && !account.secret && maySignIn(account)
    if (isInvited && (isNewAddress || !maySignIn(stored))) {
      if (!addressOf(person)) throw new Refusal(400, 2027, 'There is nowhere to send an invitation to')
      invite(account)
    }
    return account
  }
}
