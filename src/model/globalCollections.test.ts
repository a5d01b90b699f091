import { expect, test } from 'vitest'
import { reqres } from '../common/events'
import { vl } from '../common/vl'
import './globalCollections'

test('the shared lists exist from sign-in to sign-out', () => {
  localStorage.setItem('publicHolidays', JSON.stringify([{ id: 1, date: 0 }]))
  reqres.request('app:recreateCollections')
  const { clientCollection, productCollection } = vl
  expect(clientCollection?.url()).toBe('clients/getAllWithAddressAndImportantCustomData')
  expect(vl.holidayCollection?.fetchTime).not.toBeNull()
  reqres.request('app:recreateCollections')
  expect(vl.clientCollection).toBe(clientCollection)

  reqres.request('app:deleteCollections')
  expect([vl.collectionsReady, vl.clientCollection, vl.holidayCollection]).toEqual([false, null, null])
  expect(vl.productCollection).toBe(productCollection)

  vl.phoneApp = true
  reqres.request('app:recreateCollections')
  expect(vl.clientCollection?.url()).toBe('clients/getAllWithAddress')
  expect(vl.productCollection).not.toBe(productCollection)
  vl.phoneApp = false
})
