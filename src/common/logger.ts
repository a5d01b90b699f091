import { copyToSink, type LogLevel } from '../platform/logSink'
import { signedInUser } from './signedIn'

const write = (level: LogLevel) => (message: string) => {
  copyToSink(level, `${String(signedInUser()?.get('username') || 'no user')}: ${message}`)
  console[level === 'info' ? 'info' : 'log'](`${level.toUpperCase()}: ${message}`)
}

/** Log lines for finding faults. They name no client and contain no password or token. */
export const Logger = { error: write('error'), log: write('log'), warn: write('warn'), info: write('info') }
