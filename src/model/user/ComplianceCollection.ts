import { FetchingCollection } from '../FetchingCollection'
import type { ChangeOptions } from '../Model'
import { Certification } from './Certification'
import type { CertificationRecord } from './UserRecord'

declare module '../../common/vl' {
  interface Vl {
    compliancesCollection: ComplianceCollection | null
  }
}

/** The organisation's catalogue of certifications. */
export class ComplianceCollection extends FetchingCollection<Certification> {
  protected make(values: Partial<CertificationRecord>, options: ChangeOptions) {
    return new Certification(values, options)
  }

  override url() {
    return 'certifications'
  }

  override comparator(certification: Certification) {
    return certification.getName() ?? ''
  }
}
