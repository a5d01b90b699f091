import { sameId } from '../common/sameId'
import type { ChangeOptions } from '../model/Model'
import { formerFields, joinFormer } from '../model/visit/changedFields'
import { Visit } from '../model/visit/Visit'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { currentOwner, type Owner } from './owner'
import { pouchManager } from './theCache'

/** A visit on the carer's phone: each change of it goes into the cache, so that a restart of the app loses nothing. */
export class MobileVisit extends Visit {
  declare owner: Owner
  declare private isCopy?: boolean

  protected override setUp() {
    this.owner = currentOwner()
    super.setUp({ doNotCache: true })
  }

  protected override changed(
    changes: Partial<VisitRecord>,
    options: ChangeOptions,
    former: Partial<VisitRecord> = {},
  ) {
    super.changed(changes, options)
    const { attributes } = this
    // An earlier version of the app has not written down what its carer has changed.
    if (attributes.before && !options.doNotCache && !options.fromBackend)
      attributes.before = joinFormer(
        attributes.before,
        formerFields({ ...attributes, ...former }, attributes),
      )
    if (!this.isCopy) pouchManager.cacheMe(this, options)
  }

  /** What the carer changes from then on belongs to the next save. */
  wasSaved(saved: object) {
    this.attributes.before = formerFields(saved, this.attributes)
  }

  /** What a dialog changes on its copy isn't the visit's yet. */
  override clone(): this {
    const copy = super.clone()
    copy.isCopy = true
    return copy
  }

  getCacheHash() {
    return this.url()
  }

  /** A proxy's page or an error in place of the visit must not become the visit. */
  override parse(answer: unknown): Partial<VisitRecord> {
    const visit = answer as Partial<VisitRecord> | null
    if (visit?.id == null || !sameId(visit.id, this.id))
      throw new TypeError(`The answer is not ${this.url()}`)
    return { ...visit, before: {} }
  }
}
