import { ApiUrls } from '../../../common/ApiUrls'
import { VisitRangeCollection } from '../../../model/visit/VisitRangeCollection'

/** The visits of a day with the carers that they are to get, in one request. */
export class VisitReleaseAndAllocateCollection extends VisitRangeCollection {
  declare private overwrite?: { start: number; end: number }

  /** Lets the back end release visits in that time range that are in the way. */
  setOverwrite(start: number, end: number) {
    this.overwrite = { start, end }
    return this
  }

  override url() {
    const range = this.overwrite ? `${this.overwrite.start}/${this.overwrite.end}/1` : ''
    return `${ApiUrls.API_V2_RELEASEANDALLOCATE}/${range}`
  }
}
