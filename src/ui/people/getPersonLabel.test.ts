import { afterEach, expect, test } from 'vitest'
import { vl } from '../../common/vl'
import { ClientCollection } from '../../model/client/ClientCollection'
import { getPersonLabel } from './getPersonLabel'

afterEach(() => void (vl.clientCollection = null))

const person = { id: 1, firstnames: 'Aino', lastname: 'Virtanen', _type: 'client' }

test('a person in the search results has a label with their role and, for text messages, their number', () => {
  expect(getPersonLabel(person)).toBe('Virtanen Aino (Client)')
  expect(getPersonLabel(person, true)).toBe('Virtanen Aino (no SMS number available) (Client)')
  const carer = { ...person, _type: 'nurse', phonenumbers: { phoneMobile: '040 1' } }
  expect(getPersonLabel(carer, true)).toBe('Virtanen Aino (040 1) (Carer)')
})

test('clients of the same name have different labels', () => {
  const born = (year: number) => ({ ...person, id: year, dateOfBirth: Date.UTC(year, 1, 3, 12) })
  vl.clientCollection = new ClientCollection([born(1936), born(1941)])
  expect(getPersonLabel({ ...person, id: 1941 })).toBe('Virtanen Aino (3 Feb 1941) (Client)')
})
