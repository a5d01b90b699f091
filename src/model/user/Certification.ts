import { Model } from '../Model'
import type { CertificationRecord } from './UserRecord'

/** A kind of qualification that a visit can require and a carer can hold. */
export class Certification extends Model<CertificationRecord> {
  protected override defaults(): Partial<CertificationRecord> {
    return { id: null, name: null }
  }

  protected override urlRoot() {
    return 'certifications'
  }

  getId() {
    return this.id
  }

  setId(id: number | null) {
    this.set('id', id)
  }

  getName() {
    return this.get('name')
  }

  setName(name: string) {
    this.set('name', name)
  }

  isDeleted() {
    return this.get('isDeleted')
  }

  /** @public */
  setIsDeleted(isDeleted: boolean) {
    this.set('isDeleted', isDeleted)
  }
}
