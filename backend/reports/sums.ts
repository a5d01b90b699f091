import { getCents, getVatCents, isSettled } from '../../src/common/billing'
import { TIME_MINUTE } from '../../src/common/constants'
import type { LeftOut, ProductSum, VisitSum } from '../../src/model/report/VisitReport'
import type { Billing } from './billing'
import type { Scope, Subject } from './scope'
import type { Share } from './shares'

/** What still has to be settled for a share before a month can be closed. */
export function openStateOf(share: Share): keyof LeftOut | null {
  if (isSettled(share) || share.status === 'CANCELLED' || share.isInterrupted) return null
  if (share.nurseId === null) return 'unallocated'
  return share.status === 'NOT_STARTED' ? 'notDone' : 'running'
}

/** Counts each visit once, even with two carers. */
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

/** The shares of the people that a reader asks for and may see. */
export const sharesOf = (shares: Share[], scope: Scope, subject: Subject) => {
  const known = new Map<number, boolean>()
  return shares.filter((share) => {
    const person = personOf(share, subject)
    // A visit without a carer is in nobody's pay: readers see it if they may see its client.
    if (person === null) return scope.isOpen && scope.mayName('client', share.clientId)
    if (!known.has(person)) known.set(person, scope.includes(person))
    return known.get(person)!
  })
}

type OfPerson<Sum> = Sum & { person: number }

/** Each person's hours, in minutes. Unsettled shares count in no column, so that the columns can be compared. */
export function sumByPerson(shares: Share[], subject: Subject, { minutesOf }: Billing): OfPerson<VisitSum>[] {
  const sums = new Map<number, OfPerson<VisitSum>>()
  /** The shares of a visit are next to each other. */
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
    // A carer who was there before a visit was cancelled has worked, but for the client it isn't a visit.
    const isWork = !isCancelled || subject === 'carer'
    if (isWork && actualStartTime && actualEndTime)
      sum.reported += (actualEndTime - actualStartTime) / TIME_MINUTE
  }
  return [...sums.values()]
}

/** What is billed for each person, by visit type and rate. Only these lines are rounded, because a bill adds them up. */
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
