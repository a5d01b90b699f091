import { request } from './http'
import { getHeaderToken, getJwtToken, getPersistentToken } from './tokens'

/** Tells the back end that the session is over. Sends the current credentials, which may be deleted right after. */
export function endSession() {
  const jwt = getJwtToken()
  const held = {
    headertoken: getHeaderToken().token,
    logintoken: getPersistentToken().token,
    Authorization: jwt && `Bearer ${jwt}`,
  }
  const headers = Object.fromEntries(
    Object.entries(held).filter((entry): entry is [string, string] => !!entry[1]),
  )
  if (!Object.keys(headers).length) return
  // Nobody waits for the answer.
  request('logout', { credentials: 'none', headers }).catch(() => undefined)
}
