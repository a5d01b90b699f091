import { expect, it } from 'vitest'
import { now, setTime } from '../../common/clock'
import { AddNote } from '../../model/client/AddNote'
import { Client } from '../../model/client/Client'
import { openOffice } from '../../model/office.fixture'
import { forgetDraft, makeNote } from './noteDraft'

it('pins a note only once if it is sent again after a lost answer', async () => {
  const office = await openOffice('manager')
  const client = await new Client({ id: 9 }).fetch()
  const pin = (text: string) => new AddNote(makeNote(client, text).toJSON()).save()
  const pinned = async () => (await client.fetch()).getNotes().map((note) => note.getNote())
  office.loseAnswers()
  await expect(pin('The lock sticks')).rejects.toThrow('error 0')
  office.network = (_request, go) => go()
  setTime(now() + 5000)
  await pin('The lock sticks ')
  forgetDraft(client)
  expect(await pinned()).toEqual(['The lock sticks'])
  // Users who pin the same text again later mean it.
  setTime(now() + 5000)
  await pin('The lock sticks')
  expect(await pinned()).toHaveLength(2)
})
