import { getCompanyDayAfter } from '../../../common/dates'
import { isValidOn } from '../../../common/suitability'
import type { HeldCertifications, MissingCertification } from '../../../model/report/PeopleReport'

type Validity = 'valid' | 'coming' | 'ending' | 'expired' | 'missing'

export interface CertificationRow {
  nurseId: number
  certificationId: number
  name: string | null
  expires: number | null
  validity: Validity
  /** The start of the first planned visit that requires it while the carer doesn't hold it. */
  requiredOn: number | null
}

/** What each carer holds, and what planned visits require beyond that. */
export function getCertificationRows(
  held: readonly HeldCertifications[],
  missing: readonly MissingCertification[],
  today: number,
  /** A certification counts as ending soon this many days before its end. */
  warningDays: number,
  nameOf: (certificationId: number) => string | null,
): CertificationRow[] {
  const midnight = getCompanyDayAfter(today, 0)
  const soon = getCompanyDayAfter(today, warningDays)
  const validityOf = (date: number | null, expires: number | null): Validity => {
    if (!isValidOn({ date, expires }, midnight)) return expires && expires < midnight ? 'expired' : 'coming'
    return expires && expires <= soon ? 'ending' : 'valid'
  }
  const firstNeeds = new Map<string, MissingCertification>()
  for (const need of missing) {
    const name = `${need.nurseId}/${need.certificationId}`
    const known = firstNeeds.get(name)
    if (!known || need.plannedStartTime < known.plannedStartTime) firstNeeds.set(name, need)
  }
  const rows = held.flatMap(({ nurseId, certifications }) =>
    certifications.map(({ certification, date, expires }): CertificationRow => {
      const certificationId = certification.id!
      const name = `${nurseId}/${certificationId}`
      const requiredOn = firstNeeds.get(name)?.plannedStartTime ?? null
      firstNeeds.delete(name)
      const validity = validityOf(date, expires)
      return { nurseId, certificationId, name: certification.name, expires, validity, requiredOn }
    }),
  )
  const lacking = Array.from(firstNeeds.values(), ({ nurseId, certificationId, plannedStartTime }) => ({
    nurseId,
    certificationId,
    name: nameOf(certificationId),
    expires: null,
    validity: 'missing' as const,
    requiredOn: plannedStartTime,
  }))
  return [...rows, ...lacking]
}
