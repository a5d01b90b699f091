import { afterEach, expect, it } from 'vitest'
import { setClock, setTime } from '../../common/clock'
import { rememberedUsers, rememberUser, setCurrentUsername, usersToChooseFrom } from './rememberedUsers'

afterEach(() => setClock())

const names = () => usersToChooseFrom().map(({ username }) => username)

it('lists the latest sign-in first, then the names that earlier versions stored', () => {
  localStorage.setItem('vlPreviousUsers', '["old1","old2"]')
  for (const [minute, name] of ['ann', 'Ann', 'ben', 'ann'].entries()) {
    setTime(Date.UTC(2027, 0, 4, 8, minute))
    rememberUser(name)
  }
  expect(names()).toEqual(['ann', 'ben', 'Ann', 'old2', 'old1'])
})

it('does not remember a sixth user, but lists them while they are the current one', () => {
  for (const name of ['a', 'b', 'c', 'd', 'e', 'f']) rememberUser(name)
  expect(rememberedUsers().map(({ username }) => username)).toEqual(['a', 'b', 'c', 'd', 'e'])
  setCurrentUsername('f')
  expect(usersToChooseFrom().at(-1)).toEqual({ username: 'f', lastLogin: null })
  setCurrentUsername('a')
  expect(names()).toHaveLength(5)
})

it('lets a user be chosen on a full device', () => {
  const { setItem } = localStorage
  localStorage.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  expect(() => setCurrentUsername('ann')).not.toThrow()
  localStorage.setItem = setItem
})

it('starts a new list when the stored one cannot be read', () => {
  localStorage.setItem('vlPreviousUsers', '{"a":')
  rememberUser('ann')
  expect(names()).toEqual(['ann'])
})
