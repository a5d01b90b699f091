import { sameId } from './sameId'

interface Held {
  certification: { id: number | null }
  date?: number | null
  expires?: number | null
}

/** A certification holds from its first to its last day, both included. Days are named by their midnights. */
export const isValidOn = ({ date, expires }: Pick<Held, 'date' | 'expires'>, day: number) =>
  (!date || date <= day) && (!expires || expires >= day)

/** The certifications that are required on a day and not held. */
export const findMissing = (required: readonly number[], held: readonly Held[], day: number) =>
  required.filter((id) => !held.some((one) => sameId(one.certification.id, id) && isValidOn(one, day)))

interface Assignment {
  carerId: number | string | null
  certifications: readonly Held[]
  /** Whom the client doesn't want. */
  unwantedNurses: readonly number[]
  requiredCompliances: readonly number[]
  /** The midnight before the visit. */
  day: number
}

export type Objection = 'unwanted' | 'uncertified'

/** What speaks against a carer at a visit: nothing when he or she suits. */
export function getObjections(assignment: Assignment): Objection[] {
  const { carerId, certifications, unwantedNurses, requiredCompliances, day } = assignment
  const objections: Objection[] = unwantedNurses.some((id) => sameId(id, carerId)) ? ['unwanted'] : []
  return findMissing(requiredCompliances, certifications, day).length
    ? [...objections, 'uncertified']
    : objections
}
