import { expect, test } from 'vitest'
import { Store } from '../store'
import { visitTable } from '../visits/visitTables'
import { emptyVisit } from '../visits/Visit'
import { keepShares } from './shares'

test('all shares are worked out again for a data file whose build stored them differently', () => {
  const store = new Store()
  const visits = visitTable(store)
  store.run('create table visit_shares (startsAt integer, visitId integer)')
  store.run('create trigger visit_shares_gone after delete on visits begin delete from visit_shares; end')
  const slot = {
    recurrenceId: 1,
    origSlotStart: 5,
    slotStartTime: 5,
    slotEndTime: 9,
    duration: 4,
    preferredCarerId: null,
  }
  visits.insert({ ...emptyVisit(slot), client_id: 7, nurse_id: 2 })
  keepShares(store)
  const shares = () => store.all('select clientId, nurseId from visit_shares')
  expect(shares()).toEqual([{ clientId: 7, nurseId: 2 }])
  const { changes } = store
  keepShares(store)
  expect(store.changes).toBe(changes)
})
