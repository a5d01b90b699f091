import { expect, it } from 'vitest'
import { vl } from '../../common/vl'
import { User } from '../../model/user/User'
import { firstMode } from './firstMode'

const known = { backendName: 'app', vlPreviousUsers: '["ann","ben"]' }

it.each<[string, Record<string, string>, ReturnType<typeof firstMode>]>([
  ['a new phone', {}, { mode: 'newUser' }],
  ['a company code alone', { backendName: 'acme' }, { mode: 'newUser' }],
  ['an empty company code', { ...known, backendName: '' }, { mode: 'newUser' }],
  ['signed out', { ...known, sessionState: 'LOGGED_OUT' }, { mode: 'userlist' }],
  ['signed in', { ...known, user: '{"username":"ann"}' }, { mode: 'numPass', username: 'ann' }],
  ['no user record yet', { ...known, user: 'initialize' }, { mode: 'numPass', username: 'ben' }],
])('%s', (_, stored, first) => {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  expect(firstMode()).toEqual(first)
})

it('asks for the PIN of the signed-in user on the lock screen, whatever is stored', () => {
  vl.user = new User({ username: 'ann' })
  expect(firstMode(true)).toEqual({ mode: 'numPass', username: 'ann' })
})
