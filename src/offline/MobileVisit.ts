import { sameId } from '../common/sameId'
import type { ChangeOptions } from '../model/Model'
import { formerFields, joinFormer } from '../model/visit/changedFields'
import { Visit } from '../model/visit/Visit'
import type { VisitRecord } from '../model/visit/VisitRecord'
import { currentOwner, type Owner } from './owner'
import { pouchManager } from './theCache'

/** A visit on the carer's phone. Each change is cached, so that a restart of the app loses nothing. */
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
    // Without `before`, the visit is from an earlier version of the app, which didn't record what its carer had changed.
    if (attributes.before && !options.doNotCache && !options.fromBackend)
      attributes.before = joinFormer(
        attributes.before,
        formerFields({ ...attributes, ...former }, attributes),
      )
    if (!this.isCopy) pouchManager.cacheMe(this, options)
  }

  /** What the carer changes after this belongs to the next save. */
  wasSaved(saved: object) {
    this.attributes.before = formerFields(saved, this.attributes)
  }

  /** Changes that a dialog makes to its copy don't belong to the visit yet. */
  override clone(): this {
    const copy = super.clone()
    copy.isCopy = true
    return copy
  }

  getCacheHash() {
    return this.url()
  }

  /** Rejects an answer that isn't this visit, such as a proxy's page or an error. */
  override parse(answer: unknown): Partial<VisitRecord> {
    const visit = answer as Partial<VisitRecord> | null
    if (visit?.id == null || !sameId(visit.id, this.id))
      throw new TypeError(`The answer is not ${this.url()}`)
    return { ...visit, before: {} }
  }
}
