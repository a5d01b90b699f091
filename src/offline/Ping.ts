import { request } from '../common/http'
import type { VisitPingRecord, VisitPollAnswer } from '../model/visit/VisitRecord'
import type { WorkShiftPingRecord } from '../model/work/WorkRecord'
import { rangePath, type CarerRange } from './carerRange'
import { MobileStatus } from './MobileStatus'

/** A poll of the records in a range: which ones exist, and when each last changed. */
export abstract class Ping<Entry> {
  readonly nurseId?: number
  readonly startTime: CarerRange['startTime']
  readonly endTime: CarerRange['endTime']
  entries: Entry[] = []

  constructor({ nurseId, startTime, endTime }: Omit<CarerRange, 'nurseId'> & { nurseId?: number }) {
    this.nurseId = nurseId
    this.startTime = startTime
    this.endTime = endTime
  }

  abstract url(): string

  /** The list in an answer, if it holds one. */
  protected abstract parse(answer: unknown): unknown

  /** An answer without a list is an error. Taken for an empty list, it would clear the carer's day. */
  async fetch(options: { signal?: AbortSignal } = {}): Promise<this> {
    const { data } = await request(this.url(), options)
    const entries = this.parse(data)
    if (!Array.isArray(entries)) throw new TypeError('The answer to a poll holds no list')
    this.entries = entries as Entry[]
    return this
  }
}

/** The visits of one carer, or of all carers if none is given. */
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

export class WorkShiftPing extends Ping<WorkShiftPingRecord> {
  url() {
    return `workshifts/pingForNurse/${rangePath(this as CarerRange)}`
  }

  protected parse(answer: unknown) {
    return answer
  }
}
