import { request } from './http'

/** Moves the end of the session; the fresh token comes with the answer's headers. */
export const extendSession = () => request('extendSession', { method: 'POST', mayBeEmpty: true })
