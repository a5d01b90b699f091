import { Collection } from '../Collection'
import { Model } from '../Model'
import type { SpecialityRecord } from './UserRecord'

export class Speciality extends Model<SpecialityRecord> {}

export class SpecialityCollection extends Collection<Speciality> {
  protected make(values: Partial<SpecialityRecord>) {
    return new Speciality(values)
  }
}
