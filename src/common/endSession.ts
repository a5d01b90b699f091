import { request } from './http'
import { getHeaderToken, getJwtToken, getPersistentToken } from './tokens'

const currentTokens = () => ({
  headertoken: getHeaderToken().token,
  logintoken: getPersistentToken().token,
})

/** Tells the back end that the session is over. Sends its credentials, which may be deleted right after. */
export function endSession(tokens = currentTokens()) {
  const jwt = getJwtToken()
  const held = { ...tokens, Authorization: jwt && `Bearer ${jwt}` }
  const headers = Object.fromEntries(
    Object.entries(held).filter((entry): entry is [string, string] => !!entry[1]),
  )
  if (!Object.keys(headers).length) return
  // Nobody waits for the answer.
  request('logout', { credentials: 'none', headers }).catch(() => undefined)
}
