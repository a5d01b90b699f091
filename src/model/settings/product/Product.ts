import { ApiUrls } from '../../../common/ApiUrls'
import { findPrice } from '../../../common/billing'
import { TIME_DAY } from '../../../common/constants'
import { getDayFromUTC, treatAsUTC, type Instant } from '../../../common/dates'
import { localizedName } from '../../../common/localizedName'
import { t, type TextKey } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { Collection } from '../../Collection'
import { Model, type ChangeOptions, type Operation, type SyncOptions } from '../../Model'
import type { VisitTypeRecord } from '../SettingsRecord'
import { defaultPrices, defaultTimeTypes } from './defaultPrices'
import { ProductPriceCollection, type ProductPrice } from './ProductPrice'
import { TimeTypeCollection } from './TimeType'

declare module '../../../common/vl' {
  interface Vl {
    productCollection: ProductCollection | null
  }
}

const roundingKeys: Record<number, TextKey> = {
  1: 'settings.visit types.rounding.one minute',
  5: 'settings.visit types.rounding.five minute',
  15: 'settings.visit types.rounding.fifteen minute',
  30: 'settings.visit types.rounding.thirty minute',
  60: 'settings.visit types.rounding.sixty minute',
}

interface ProductOptions extends ChangeOptions {
  /** Begins with the usual rates for day, evening and night. */
  setDefaults?: boolean
}

/**
 * A visit type with its prices. `getPrices` returns the price list and `getTimeTypes` the price table. Changes to them are sent
 * to the back end with the visit type.
 */
export class Product extends Model<VisitTypeRecord> {
  declare private prices: ProductPriceCollection
  declare private timeTypes: TimeTypeCollection

  protected override defaults(): Partial<VisitTypeRecord> {
    return {
      id: null,
      identifier: null,
      integrationInfo: { PSOPOsatunnus: null },
      nameFI: null,
      nameEN: null,
      vat: 0,
      prices: [],
      timeTypes: [],
      roundingMethod: 1,
      splitTimeGroups: false,
    }
  }

  protected override setUp({ setDefaults }: ProductOptions) {
    const { prices, timeTypes } = this.attributes
    const isBare = setDefaults && !prices?.length
    // With `at`, the prices stay in the order of the record.
    this.prices = new ProductPriceCollection(prices ?? [], { at: 0 })
    if (isBare) this.prices.add(defaultPrices())
    this.timeTypes = new TimeTypeCollection(isBare ? defaultTimeTypes(this.prices) : (timeTypes ?? []))
  }

  protected override urlRoot() {
    return ApiUrls.API_V1_VISIT_TYPE
  }

  protected override changed(changes: Record<string, unknown>) {
    if ('prices' in changes) this.prices.set(this.attributes.prices ?? [])
    if ('timeTypes' in changes) this.timeTypes.set(this.attributes.timeTypes ?? [])
  }

  override toJSON(): VisitTypeRecord {
    return {
      ...super.toJSON(),
      prices: this.prices.toJSON(),
      timeTypes: this.timeTypes.toJSON(),
    }
  }

  protected override sync(operation: Operation, options: SyncOptions) {
    const writes = operation === 'create' || operation === 'update'
    return super.sync(operation, options, writes ? { json: { visitType: this.written(options) } } : {})
  }

  override parse(answer: VisitTypeRecord | { visitType: VisitTypeRecord }) {
    return 'visitType' in answer ? answer.visitType : answer
  }

  getPrices() {
    return this.prices
  }

  getTimeTypes() {
    return this.timeTypes
  }

  getLocalizedName() {
    return localizedName(this.attributes.nameFI, this.attributes.nameEN) ?? ''
  }

  getVat() {
    return this.get('vat')
  }

  /** Billed time is rounded up to a multiple of this many minutes. */
  getVisitTypeRoundingMethod() {
    return this.get('roundingMethod') || 1
  }

  getRoundingMethodLocalized() {
    const key = roundingKeys[this.getVisitTypeRoundingMethod()]
    return key ? t(key) : ''
  }

  /** @public */
  getTimeGroupSplittingMethod() {
    return t(
      this.get('splitTimeGroups')
        ? 'settings.visit types.split time groups'
        : 'settings.visit types.do not split time groups',
    )
  }

  /** The price at a given time, by this device's clock and the shared list of holidays. @public */
  getPriceByDate(instant: Instant): ProductPrice | undefined {
    const reference = findPrice<string | number>(new Date(instant).getTime(), {
      clock: getLocalDayAndTime,
      isHoliday: (day) => vl.holidayCollection?.isDatePublicHoliday(getDayFromUTC(day * TIME_DAY)) ?? false,
      priceAt: (row, hour) => this.timeTypes.getPriceIdByDayAndHour(row, hour),
    })
    return reference === null
      ? undefined
      : this.prices.find((price) => price.id === reference || price.cid === reference)
  }
}

/** The day (counted from 1 January 1970) and the time on this device's clock. */
function getLocalDayAndTime(instant: number) {
  const local = treatAsUTC(instant).getTime()
  const day = Math.floor(local / TIME_DAY)
  return { day, time: local - day * TIME_DAY }
}

export class ProductCollection extends Collection<Product> {
  protected make(values: Partial<VisitTypeRecord>, options: ChangeOptions) {
    return new Product(values, options)
  }

  override url() {
    return ApiUrls.API_V1_VISIT_TYPE
  }

  override parse(answer: VisitTypeRecord[] | { visitTypes: VisitTypeRecord[] }) {
    return 'visitTypes' in answer ? answer.visitTypes : answer
  }

  override comparator(product: Product) {
    return product.getLocalizedName()
  }
}
