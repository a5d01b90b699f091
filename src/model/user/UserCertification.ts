import { Collection } from '../Collection'
import { Model } from '../Model'
import { Certification } from './Certification'
import type { CarerCertificationRecord } from './UserRecord'

const toDate = (time: number | null) => (time ? new Date(time) : null)

/** A certification that a carer holds. */
export class UserCertification extends Model<CarerCertificationRecord> {
  protected override defaults(): Partial<CarerCertificationRecord> {
    return {
      id: null,
      date: null,
      expires: null,
      notes: null,
      files: [],
      certification: { id: null, name: null },
    }
  }

  getId() {
    return this.id
  }

  setId(id: number | null) {
    this.set('id', id)
  }

  /** @public */
  getDateAsDate() {
    return toDate(this.get('date'))
  }

  /** @public */
  setDateAsDate(date: Date | null) {
    this.set('date', date?.getTime() ?? null)
  }

  /** @public */
  getExpiresAsDate() {
    return toDate(this.get('expires'))
  }

  /** @public */
  setExpiresAsDate(date: Date | null) {
    this.set('expires', date?.getTime() ?? null)
  }

  getNotes() {
    return this.get('notes')
  }

  setNotes(notes: string | null) {
    this.set('notes', notes)
  }

  /** @public */
  getFiles() {
    return this.get('files')
  }

  /** @public */
  setFiles(files: number[]) {
    this.set('files', files)
  }

  /** @public */
  getCertification() {
    return new Certification(this.get('certification'))
  }

  /** @public */
  setCertification(certification: Certification) {
    this.set('certification', certification.toJSON())
  }

  getCertificationName() {
    return this.get('certification').name
  }

  getCertificationId() {
    return this.get('certification').id
  }
}

export class UserCertificationCollection extends Collection<UserCertification> {
  protected make(values: Partial<CarerCertificationRecord>) {
    return new UserCertification(values)
  }

  /** Adds a certification, or updates those with the same name. */
  addWithCertificationDuplicateCheck(holding: UserCertification) {
    const same = this.filter((held) => held.getCertificationName() === holding.getCertificationName())
    for (const held of same) held.set(holding.toJSON())
    if (!same.length) this.add(holding)
  }

  removeByCertificationName(holding: UserCertification): UserCertification | undefined {
    const held = this.find((one) => one.getCertificationName() === holding.getCertificationName())
    if (held) this.remove(held)
    return held
  }
}
