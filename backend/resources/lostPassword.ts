import type { FastifyRequest } from 'fastify'
import { TIME_MINUTE } from '../../src/common/constants'
import type { ResetAnswer } from '../../src/model/user/SignInAnswer'
import type { Backend, Call } from '../backend'
import { asText } from '../fields'
import { letters } from '../letters'
import type { Account } from '../people'
import { illegal, Refusal } from '../refusal'
import { anybody, owners } from '../roles'
import { checkNewSecret, secretDigest } from '../secret'
import { WrongTries } from '../wrongTries'

const pauseBetweenMessages = TIME_MINUTE
const longestFeedback = 1000

/** A proxy on this machine sends requests for others: the host name that they asked for shows it, or its headers. */
const isLocalCaller = ({ ip, hostname, headers }: FastifyRequest) =>
  /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/.test(ip) &&
  /^(localhost|127\.\d+\.\d+\.\d+|\[::1\])$/i.test(hostname) &&
  !headers['x-forwarded-for'] &&
  !headers.forwarded

export function lostPassword(backend: Backend) {
  const { route, people, outbox, sessions, settings } = backend
  const { resetText } = letters(backend)
  const lastMessages = new Map<number, number>()
  /** Counted apart from wrong PINs: a carer who has forgotten theirs has typed many, and needs the link now. */
  const wrongDigits = new WrongTries()

  /** Nobody's phone should ring all night because a stranger types their username. */
  function send(kind: 'SMS' | 'Email', to: string, account: Account) {
    const last = lastMessages.get(account.id)
    if (last !== undefined && backend.now() < last + pauseBetweenMessages)
      throw new Refusal(400, 2000, 'Just sent')
    lastMessages.set(account.id, backend.now())
    outbox.add(kind, to, resetText(account))
  }

  function forgot(account: Account | undefined, digits: string): ResetAnswer {
    const person = account?.person
    if (!person?.enabled) return { status: 'NOUSER' }
    const phone = person.phonenumbers.phoneMobile
    if (digits) {
      wrongDigits.check(account!.id)
      if (!phone || phone.slice(-4) !== digits) {
        wrongDigits.add(account!.id)
        return { status: 'NOUSER' }
      }
      send('SMS', phone, account!)
    } else if (person.email) send('Email', person.email, account!)
    else return phone ? { status: 'NOEMAIL', sms: `*** **${phone.slice(-2)}` } : { status: 'NOVALID' }
    return { status: 'OK' }
  }

  for (const [path, carersOnly] of [
    ['rp/forgot', false],
    ['rp/carer/forgot', true],
  ] as const) {
    route<Record<string, unknown>>('POST', path, anybody, ({ body }) => {
      const account = people.signingIn(asText(body.email))
      const wanted = carersOnly && account?.role !== 'ROLE_CARER' ? undefined : account
      return forgot(wanted, asText(body.sms).trim())
    })
  }

  function accountOf(key: unknown) {
    const account = sessions.accountOfKey(asText(key))
    if (!account) throw illegal('The link is spent or unknown')
    return account
  }

  /** The account whose password or PIN a link sets. */
  route<Record<string, unknown>>('POST', 'rp/whose', anybody, ({ body }) => {
    const { username } = accountOf(body.key)
    return { username }
  })

  const setSecret = ({ body, request }: Call<Record<string, unknown>>) => {
    const account = accountOf(body.key)
    const secret = asText(body.password)
    checkNewSecret(secret, account.role === 'ROLE_CARER')
    people.accounts.update({ ...account, secret: secretDigest(secret), expired: false })
    sessions.endOthersOf(account.id, request)
    sessions.wrongTries.forget(account.id)
  }
  route('POST', 'rp', anybody, setSecret, { strangersRepeat: true })

  route<Record<string, unknown>>('POST', 'sendFeedback', anybody, ({ body }) => {
    const message = asText(body.message).trim()
    if (!message) throw new Refusal(400, 2000, 'The message is empty')
    if (message.length > longestFeedback) throw new Refusal(400, 2000, 'The message is too long')
    const sender = ['user', 'company', 'knownUserId'].map((name) => asText(body[name]).slice(0, 200))
    outbox.add('Feedback', sender.filter(Boolean).join(', '), message)
  })

  route('GET', 'outbox', anybody, ({ request, reply }) => {
    // Not every proxy is recognised, so only its owners can read a real organisation's outbox.
    const isOpen = settings.demo && !settings.publicAddress && isLocalCaller(request)
    if (!isOpen) backend.admit(request, reply, owners)
    void reply.type('text/plain; charset=utf-8')
    const texts = outbox
      .latest(100)
      .map(
        ({ kind, to, text, timestamp }) => `${new Date(timestamp).toISOString()} ${kind} to ${to}\n${text}\n`,
      )
    return texts.join('\n') || 'Nothing has been sent yet.\n'
  })
}
