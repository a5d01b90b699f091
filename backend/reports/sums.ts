import { getCents, getVatCents, isSettled } from '../../src/common/billing'
import { TIME_MINUTE } from '../../src/common/constants'
import type { LeftOut, ProductSum, VisitSum } from '../../src/model/report/VisitReport'
import type { Billing } from './billing'
import type { Scope, Subject } from './scope'
import type { Share } from './shares'

/** What is still to be settled of a share before a month can be closed. */
export function openStateOf(share: Share): keyof LeftOut | null {
  if (isSettled(share) || share.status === 'CANCELLED' || share.isInterrupted) return null
  if (share.nurseId === null) return 'unallocated'
  return share.status === 'NOT_STARTED' ? 'notDone' : 'running'
}

/** Each visit counts once, also with two carers. */
export function countLeftOut(shares: Share[]): LeftOut {
  const visits = { notDone: new Set(), running: new Set(), unallocated: new Set() }
  for (const share of shares) {
    const state = openStateOf(share)
    // An occurrence that isn't stored has no id.
    if (state) visits[state].add(share.visitId ?? share)
  }
  const { notDone, running, unallocated } = visits
  return { notDone: notDone.size, running: running.size, unallocated: unallocated.size }
}

const personOf = (share: Share, subject: Subject) => (subject === 'client' ? share.clientId : share.nurseId)

/** The shares of those whom a reader asks for and may see. */
export const sharesOf = (shares: Share[], scope: Scope, subject: Subject) => {
  const known = new Map<number, boolean>()
  return shares.filter((share) => {
    const person = personOf(share, subject)
    // Without a carer a visit is in nobody's pay; its client tells who has to see to it.
    if (person === null) return scope.isOpen && scope.mayName('client', share.clientId)
    if (!known.has(person)) known.set(person, scope.includes(person))
    return known.get(person)!
  })
}

type OfPerson<Sum> = Sum & { person: number }

/** The hours of each person, in minutes. What is not settled counts nowhere, so that the columns can be compared. */
export function sumByPerson(shares: Share[], subject: Subject, { minutesOf }: Billing): OfPerson<VisitSum>[] {
  const sums = new Map<number, OfPerson<VisitSum>>()
  /** The shares of one visit stand together. */
  const lastVisits = new Map<number, number | null>()
  for (const share of shares) {
    const person = personOf(share, subject)
    if (person === null || !(isSettled(share) || share.status === 'CANCELLED')) continue
    let sum = sums.get(person)
    if (!sum) {
      sum = { person, visits: 0, cancelled: 0, planned: 0, reported: 0, billed: 0 }
      sums.set(person, sum)
    }
    const isCancelled = share.status === 'CANCELLED'
    if (lastVisits.get(person) !== share.visitId) sum[isCancelled ? 'cancelled' : 'visits']++
    lastVisits.set(person, share.visitId)
    sum.billed += minutesOf(share)
    const { plannedStartTime, plannedEndTime, actualStartTime, actualEndTime } = share
    if (!isCancelled) sum.planned += (plannedEndTime - plannedStartTime) / TIME_MINUTE
    // Who was there before a visit was cancelled has worked; for the client it is no visit.
    const isWork = !isCancelled || subject === 'carer'
    if (isWork && actualStartTime && actualEndTime)
      sum.reported += (actualEndTime - actualStartTime) / TIME_MINUTE
  }
  return [...sums.values()]
}

/** What is billed of each person, by product and rate. Only these lines are rounded: a bill adds them up. */
export function sumByProduct(
  shares: Share[],
  subject: Subject,
  { minutesOf, partsOf, rateOf }: Billing,
): OfPerson<ProductSum>[] {
  const lines = new Map<string, OfPerson<Pick<ProductSum, 'visitTypeId' | 'priceId' | 'billed'>>>()
  for (const share of shares) {
    const person = personOf(share, subject)
    const minutes = minutesOf(share)
    if (person === null || !minutes) continue
    const { visitTypeId } = share
    for (const { price: priceId, minutes: billed } of partsOf(share, minutes)) {
      const name = `${person}/${visitTypeId}/${priceId}`
      const line = lines.get(name)
      if (line) line.billed += billed
      else lines.set(name, { person, visitTypeId, priceId, billed })
    }
  }
  return Array.from(lines.values(), (line) => {
    const { name, price, vatPercentage } = rateOf(line.visitTypeId, line.priceId)
    const cents = getCents(price, line.billed)
    const vat = getVatCents(cents, vatPercentage) / 100
    return { ...line, priceName: name, price, sum: cents / 100, vat, vatPercentage }
  })
}
