import { afterEach, expect, test } from 'vitest'
import { vl } from '../../../common/vl'
import { NurseCollection } from '../../../model/user/NurseCollection'
import { recordedText } from './recordedText'

afterEach(() => void (vl.nurseCollection = null))

test('the rows of the other carers name the carer who marked a dose', () => {
  vl.nurseCollection = new NurseCollection([{ id: 8, firstnames: 'Declan', lastname: 'Rathmorrow' }])
  const timestamp = '2026-06-17T05:05:00.000Z'
  const value = JSON.stringify([{ name: 'Burana', strength: '400 mg', timestamp, nurseId: 8 }])
  const record = { id: 1, visitId: 1, serviceElementId: 1, timestamp: null, value }
  expect([7, 8].map((carer) => recordedText(record, 'MEDICINELIST', carer))).toEqual([
    'Burana 400 mg: given (Rathmorrow Declan)',
    'Burana 400 mg: given',
  ])
})
