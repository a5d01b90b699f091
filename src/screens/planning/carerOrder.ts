import type { Nurse } from '../../model/user/Nurse'

const byCode = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0)

/**
 * The rows of a board: by the carers' teams, as these are written one after the other, then by name; those without a team
 * come after all teams, and who was added by hand comes last. Texts are compared by their codes.
 */
export function inBoardOrder(carers: Nurse[], isAddedLast: (carer: Nurse) => boolean = () => false) {
  return carers
    .map((carer) => {
      const teams = carer.getTeamsForNurse()?.join(',') ?? 'A'
      return { carer, key: `${isAddedLast(carer) ? 2 : 1}_${teams}_${carer.getFullName()}` }
    })
    .sort((a, b) => byCode(a.key, b.key))
    .map(({ carer }) => carer)
}
