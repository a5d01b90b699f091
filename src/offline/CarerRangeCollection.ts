import { makeObservable, observableRef, runInAction } from 'mobx'
import { EventBus } from '../common/events'
import { Collection, type Values } from '../model/Collection'
import type { Model } from '../model/Model'
import { checkRange, type CarerRange } from './carerRange'

/**
 * What a screen shows besides the records: they load, a poll is running, they are up to date, or the back end didn't
 * answer.
 */
type RangeState = 'loading' | 'refreshing' | 'ready' | 'failed'

interface RangeEvents {
  /** A poll begins. */
  fetch: []
  /** All records that the poll reported have been loaded. */
  allFetched: []
  fetchError: []
  /** The load failed. */
  'vl:noData': []
}

/** One carer's records in a time range. A factory fills the list and keeps it up to date. */
export abstract class CarerRangeCollection<M extends Model<any>> extends Collection<M> {
  readonly range: CarerRange
  state: RangeState = 'loading'
  /** When the range was last loaded or polled; null: never. */
  _fetchTimestamp: number | null = null
  /** When a poll was last answered since this list was made. */
  _pingTimestamp: number | null = null
  readonly events = new EventBus<RangeEvents>()

  constructor(records: Values<M>[], range: CarerRange) {
    checkRange(range)
    super(records)
    this.range = range
    makeObservable(this, {
      state: observableRef,
      _fetchTimestamp: observableRef,
      _pingTimestamp: observableRef,
    })
  }

  mark(changes: Partial<Pick<this, 'state' | '_fetchTimestamp' | '_pingTimestamp'>>) {
    runInAction(() => Object.assign(this, changes))
  }

  override comparator(record: M) {
    return record.attributes.plannedStartTime as number | null
  }
}
