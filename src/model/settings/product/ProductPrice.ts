import { Collection, type SortKey } from '../../Collection'
import { Model } from '../../Model'
import type { VisitTypePriceRecord } from '../SettingsRecord'
import type { TimeTypeCollection } from './TimeType'

let count = 0

/** An hourly rate of a visit type. */
export class ProductPrice extends Model<VisitTypePriceRecord> {
  /** Identifies the price until the back end has given it an id. */
  declare cid: string

  protected override defaults(): Partial<VisitTypePriceRecord> {
    return { id: null, productId: null, name: null, price: 0 }
  }

  protected override setUp() {
    this.cid = this.attributes.UIID ?? `price${++count}`
  }

  override toJSON(): VisitTypePriceRecord {
    const { UIID: _, ...record } = super.toJSON()
    return this.isNew() ? { ...record, UIID: this.cid } : record
  }

  getName() {
    return this.get('name')
  }

  /** @public */
  getPrice() {
    return this.get('price')
  }

  getColor() {
    return this.get('color')
  }

  /** @public */
  setColor(color: string) {
    this.set('color', color)
  }
}

/** The rates of a visit type, sorted by their first use in its price table, followed by unused ones by name. */
export class ProductPriceCollection extends Collection<ProductPrice> {
  declare timeTypes: TimeTypeCollection | undefined

  protected make(values: Partial<VisitTypePriceRecord>) {
    return new ProductPrice(values)
  }

  override comparator(price: ProductPrice): SortKey {
    const index = this.timeTypes?.getFirstUsageIndex(price.id, price.cid)
    return index === undefined ? [Infinity, price.getName()] : [index]
  }

  /** @public */
  setTimeTypeCollection(timeTypes: TimeTypeCollection) {
    this.timeTypes = timeTypes
    this.sort()
  }

  getCidByName(name: string): string | null {
    return this.find((price) => price.getName() === name)?.cid ?? null
  }
}
