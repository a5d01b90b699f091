import type { VisitPingRecord, VisitPollAnswer } from '../model/visit/VisitRecord'
import { MobileStatus } from './MobileStatus'
import { Ping } from './Ping'

/** The visits of one carer, or without a carer those of all. */
export class VisitPing extends Ping<VisitPingRecord> {
  seriesChanged: number | undefined

  url() {
    const range = `${Number(this.startTime)}/${Number(this.endTime)}`
    if (!this.nurseId) return `api/v2/ping/manager/${range}`
    return `api/v2/ping/nurse/${this.nurseId}/${range}?visibleIds=${MobileStatus.getVisibleVisitIds().join(',')}`
  }

  protected parse(answer: (Partial<VisitPollAnswer> & { visitPingData?: unknown }) | null) {
    this.seriesChanged = answer?.seriesChanged
    return Array.isArray(answer?.pingData) ? answer.pingData : answer?.visitPingData
  }
}
