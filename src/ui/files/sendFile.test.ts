import { expect, it } from 'vitest'
import { FileCollection } from '../../model/file/FileCollection'
import { openOffice } from '../../model/office.fixture'
import { sendFile } from './sendFile'

it('attaches a file only once, even if the first answer was lost', async () => {
  const office = await openOffice('manager')
  const files = await new FileCollection({ location: 'client', personId: 1 }).fetch()
  const before = files.length
  const file = new File(['%PDF-1.4'], 'Päätös.pdf', { type: 'application/pdf' })
  const send = () => sendFile(files, { file, visibleForCarer: true }, {})
  office.loseAnswers()
  await expect(send()).rejects.toMatchObject({ status: 0 })
  office.network = (_request, go) => go()
  await send()
  const stored = await new FileCollection({ location: 'client', personId: 1 }).fetch()
  expect([files.length, stored.length]).toEqual([before + 1, before + 1])
})
