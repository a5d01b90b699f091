import { ApiUrls } from '../../../common/ApiUrls'
import { VisitRangeCollection } from '../../../model/visit/VisitRangeCollection'

/** The visits of a day as they are to be given to carers, all in one request. */
export class VisitReleaseAndAllocateCollection extends VisitRangeCollection {
  declare private overwrite?: { start: number; end: number }

  /** Takes the carers off what they have in that time first. */
  setOverwrite(start: number, end: number) {
    this.overwrite = { start, end }
    return this
  }

  override url() {
    const range = this.overwrite ? `${this.overwrite.start}/${this.overwrite.end}/1` : ''
    return `${ApiUrls.API_V2_RELEASEANDALLOCATE}/${range}`
  }
}
