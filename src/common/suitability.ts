import { sameId } from './sameId'

interface Held {
  certification: { id: number | null }
  date?: number | null
  expires?: number | null
}

/** A certification is valid from its first to its last day, both included. Days are given as their midnights. */
export const isValidOn = ({ date, expires }: Pick<Held, 'date' | 'expires'>, day: number) =>
  (!date || date <= day) && (!expires || expires >= day)

/** The certifications that are required on a day and that the carer doesn't have. */
export const findMissing = (required: readonly number[], held: readonly Held[], day: number) =>
  required.filter((id) => !held.some((one) => sameId(one.certification.id, id) && isValidOn(one, day)))

interface Assignment {
  carerId: number | string | null
  certifications: readonly Held[]
  /** The carers whom the client doesn't want. */
  unwantedNurses: readonly number[]
  requiredCompliances: readonly number[]
  /** The midnight at the start of the visit's day. */
  day: number
}

export type Objection = 'unwanted' | 'uncertified'

/** The reasons why a carer doesn't suit a visit. Empty if the carer suits. */
export function getObjections(assignment: Assignment): Objection[] {
  const { carerId, certifications, unwantedNurses, requiredCompliances, day } = assignment
  const objections: Objection[] = unwantedNurses.some((id) => sameId(id, carerId)) ? ['unwanted'] : []
  return findMissing(requiredCompliances, certifications, day).length
    ? [...objections, 'uncertified']
    : objections
}
