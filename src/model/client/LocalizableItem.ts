import { localizedName } from '../../common/localizedName'
import type { NamedEntryRecord } from './ClientRecord'
import { Model } from '../Model'

/** Something named in Finnish and in English, as the entries of a client's lists are. */
export class LocalizableItem<A extends NamedEntryRecord = NamedEntryRecord> extends Model<A> {
  protected override defaults(): Partial<A> {
    return { id: null, nameFI: null, nameEN: null, customEntry: true } as unknown as Partial<A>
  }

  getLocalizedName() {
    return localizedName(this.attributes.nameFI, this.attributes.nameEN)
  }
}
