import { ESessionStateLoggedOut } from '../../common/session'
import { vl } from '../../common/vl'
import { trackError } from '../../platform/crashReports'
import { companyCode } from './companyCode'
import { rememberedUsers } from './rememberedUsers'

/** What the sign-in screen shows: the users to choose from, the same with a welcome, or the PIN keypad. */
export type Mode = 'userlist' | 'newUser' | 'numPass'

/** The name in the record of the last signed-in user; an account without a record has none. */
function storedUsername() {
  const user = localStorage.getItem('user')
  if (!user) return ''
  try {
    return (JSON.parse(user) as { username?: string } | null)?.username ?? ''
  } catch (error) {
    trackError(error)
    return ''
  }
}

/** What the sign-in screen shows first, with the user for the keypad. */
export function firstMode(returnLockscreen = false): { mode: Mode; username?: string } {
  if (returnLockscreen) return { mode: 'numPass', username: vl.user?.get('username') ?? '' }
  const users = rememberedUsers()
  if (!companyCode().trim() || !users.length) return { mode: 'newUser' }
  const isSignedOut =
    !localStorage.getItem('sessionHash') &&
    localStorage.getItem('sessionState') === ESessionStateLoggedOut &&
    !localStorage.getItem('user')
  if (isSignedOut) return { mode: 'userlist' }
  return { mode: 'numPass', username: storedUsername() || users.at(-1)!.username }
}
