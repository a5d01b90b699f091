import { randomBytes } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { Backend } from '../backend'
import { asText } from '../fields'
import type { Account } from '../people'
import { pageAddress } from '../settings'
import { illegal, Refusal } from '../refusal'
import { admin, anybody } from '../roles'
import { checkNewSecret, secretDigest, tokenDigest } from '../secret'

const keyLifetime = 60 * 60_000
const longestFeedback = 1000

interface ResetKey {
  id: number
  account: number
  digest: string
  ends: number
}

/** A proxy on this machine speaks for others: it passes on the host name that they asked for, or names them. */
const isLocalCaller = ({ ip, hostname, headers }: FastifyRequest) =>
  /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/.test(ip) &&
  /^(localhost|127\.\d+\.\d+\.\d+|\[::1\])$/i.test(hostname) &&
  !headers['x-forwarded-for'] &&
  !headers.forwarded

export function lostPassword(backend: Backend) {
  const { route, store, people, outbox, settings, sessions } = backend
  const keys = store.table<ResetKey>('resetKeys', { digest: (key) => key.digest, ends: (key) => key.ends })
  backend.everyMinute(() => {
    for (const key of keys.where('ends <= ?', backend.now())) keys.delete(key.id)
  })

  /** A message with a link that works once. The page's address is our own, never one that the request names. */
  function resetText(account: Account) {
    const key = randomBytes(24).toString('base64url')
    keys.insert({ account: account.id, digest: tokenDigest(key), ends: backend.now() + keyLifetime })
    const page = pageAddress(settings, account.role === 'ROLE_CARER' ? 'phone' : '')
    return `Set a new password within an hour: ${page}#rp/${key}`
  }

  function forgot(account: Account | undefined, digits: string) {
    const person = account?.person
    if (!person?.enabled) return { status: 'NOUSER' }
    const phone = person.phonenumbers.phoneMobile
    if (digits) {
      if (!phone || phone.slice(-4) !== digits) return { status: 'NOUSER' }
      outbox.add('SMS', phone, resetText(account!))
    } else if (person.email) outbox.add('E-mail', person.email, resetText(account!))
    else return phone ? { status: 'NOEMAIL', sms: `*** **${phone.slice(-2)}` } : { status: 'NOVALID' }
    return { status: 'OK' }
  }

  for (const [path, carersOnly] of [
    ['rp/forgot', false],
    ['rp/carer/forgot', true],
  ] as const) {
    route<Record<string, unknown>>('POST', path, anybody, ({ body }) => {
      const account = people.find(asText(body.email))
      const wanted = carersOnly && account?.role !== 'ROLE_CARER' ? undefined : account
      return forgot(wanted, asText(body.sms).trim())
    })
  }

  route<Record<string, unknown>>('POST', 'rp', anybody, ({ body, request }) => {
    const digest = tokenDigest(asText(body.key))
    const key = keys.where('digest = ? and ends > ?', digest, backend.now())[0]
    const account = people.accounts.get(key?.account)
    if (!account) throw illegal('The link is spent or unknown')
    const secret = asText(body.password)
    checkNewSecret(secret, account.role === 'ROLE_CARER')
    people.accounts.update({ ...account, secret: secretDigest(secret), expired: false })
    for (const { id, account: owner } of keys.all()) if (owner === account.id) keys.delete(id)
    sessions.endOthersOf(account.id, request)
  })

  route<Record<string, unknown>>('POST', 'sendFeedback', anybody, ({ body }) => {
    const message = asText(body.message).trim()
    if (!message) throw new Refusal(400, 2000, 'The message is empty')
    if (message.length > longestFeedback) throw new Refusal(400, 2000, 'The message is too long')
    const sender = ['user', 'company', 'knownUserId'].map((name) => asText(body[name]).slice(0, 200))
    outbox.add('Feedback', sender.filter(Boolean).join(', '), message)
  })

  route('GET', 'outbox', anybody, ({ request, reply }) => {
    if (!isLocalCaller(request)) backend.admit(request, reply, admin)
    void reply.type('text/plain; charset=utf-8')
    const texts = outbox
      .latest(100)
      .map(
        ({ kind, to, text, timestamp }) => `${new Date(timestamp).toISOString()} ${kind} to ${to}\n${text}\n`,
      )
    return texts.join('\n') || 'Nothing has been sent yet.\n'
  })
}
