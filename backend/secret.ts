import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { validatePassword } from '../src/common/validators'
import { Refusal } from './refusal'

/** A salted slow digest of a password or PIN, as it is stored. */
export function secretDigest(secret: string) {
  const salt = randomBytes(16)
  return `${salt.toString('base64')}:${scryptSync(secret, salt, 32).toString('base64')}`
}

const nobody = secretDigest(randomBytes(16).toString('hex'))

const slowDigest = promisify<string, Buffer, number, Buffer>(scrypt)

/** Takes just as long if there is no digest to compare with. Other requests are handled meanwhile. */
export async function isSecret(secret: string, digest: string | null | undefined) {
  const [salt, expected] = (digest ?? nobody).split(':').map((part) => Buffer.from(part, 'base64'))
  return timingSafeEqual(await slowDigest(secret, salt!, 32), expected!) && !!digest
}

/** A digest for long random texts (tokens, keys), which don't need a slow one. */
export const tokenDigest = (token: string) => createHash('sha256').update(token).digest('base64')

/** A PIN of fewer than 4 digits, of consecutive digits only or of one digit repeated. */
const isWeakPin = (pin: string) =>
  !/^\d{4,}$/.test(pin) || /^(\d)\1+$/.test(pin) || '0123456789'.includes(pin) || '9876543210'.includes(pin)

/** Refuses a new password or PIN that may not be used. */
export function checkNewSecret(secret: string, isPin: boolean) {
  if (isPin && isWeakPin(secret)) throw new Refusal(400, 2026, 'weak')
  if (!secret) throw new Refusal(400, 2017, 'The password is empty')
  if (secret.trim() !== secret) throw new Refusal(400, 2018, 'The password begins or ends with a space')
  if (!validatePassword(secret).isValid) throw new Refusal(400, 2029, 'The password is too short')
}
