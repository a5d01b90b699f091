import { now } from '../../common/clock'
import { isQuotaError } from '../../common/errorReports'

interface RememberedUser {
  username: string
  /** The last online sign-in on this phone; null when it isn't known. */
  lastLogin: number | null
}

const key = 'vlPreviousUsers'
const mostUsers = 5

/** The users who have signed in on this phone, in the order of their first sign-in. */
export function rememberedUsers(): RememberedUser[] {
  let stored: unknown
  try {
    stored = JSON.parse(localStorage.getItem(key) ?? '[]')
  } catch {
    return []
  }
  // Earlier versions kept the bare names.
  return (Array.isArray(stored) ? (stored as (string | RememberedUser)[]) : []).map((user) =>
    typeof user === 'string' ? { username: user, lastLogin: null } : user,
  )
}

/** Remembers the first five users: a sixth one doesn't replace them. */
export function rememberUser(username: string) {
  const users = rememberedUsers().map((user) =>
    user.username === username ? { ...user, lastLogin: now() } : user,
  )
  if (!users.some((user) => user.username === username)) users.push({ username, lastLogin: now() })
  localStorage.setItem(key, JSON.stringify(users.slice(0, mostUsers)))
}

/** The name last added or picked, remembered or not. */
export const getCurrentUsername = () => localStorage.getItem('lastAddedUsername') ?? ''

/** A full device doesn't remember the name, but the user still gets in. */
export function setCurrentUsername(username: string) {
  try {
    if (username) localStorage.setItem('lastAddedUsername', username)
  } catch (error) {
    if (!isQuotaError(error)) throw error
  }
}

/** The users to choose from: the latest sign-in first, a name that isn't remembered last. */
export function usersToChooseFrom(): RememberedUser[] {
  const users = rememberedUsers()
  const current = getCurrentUsername()
  const isMissing = current && !users.some(({ username }) => username === current)
  users.reverse().sort((a, b) => (b.lastLogin ?? 0) - (a.lastLogin ?? 0))
  return isMissing ? [...users, { username: current, lastLogin: null }] : users
}
