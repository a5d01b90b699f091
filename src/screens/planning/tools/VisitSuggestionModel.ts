import { ApiUrls } from '../../../common/ApiUrls'
import { getDayAfter } from '../../../common/dates'
import { getPropertyAmount } from '../../../common/properties'
import {
  EPropertyVisitCopyNumberOfDaysToLookFor,
  EPropertyVisitCopyNumberOfSuggestionsToShow,
} from '../../../common/propertyNames'
import { Model } from '../../../model/Model'
import type { SuggestionRecord } from '../../../model/visit/AssignmentRecord'
import type { Team } from '../TeamFilter'
import { VisitReleaseAndAllocateCollection } from './VisitReleaseAndAllocateCollection'

export interface MatchingDay {
  key: string
  date: Date
  percentage: number
}

/** Past days whose visits resemble those of a day that is being planned. */
export class VisitSuggestionModel extends Model<SuggestionRecord> {
  declare options: { day: Date; team: Team }

  constructor(options: VisitSuggestionModel['options']) {
    super({}, options)
  }

  protected override defaults(): SuggestionRecord {
    return { slots: 0, matches: {}, matchData: {} }
  }

  override url() {
    const { day, team } = this.options
    const daysBack = getPropertyAmount(EPropertyVisitCopyNumberOfDaysToLookFor, 90)
    const limit = getPropertyAmount(EPropertyVisitCopyNumberOfSuggestionsToShow, 5)
    const ofTeam = team === 'all' ? '' : `&team=${team}`
    return `${ApiUrls.API_V2_MATCHINGDAYS}/${day.getTime()}/${daysBack}?limit=${limit}${ofTeam}`
  }

  /** The best day first. */
  getMatches(): MatchingDay[] {
    const slots = this.get('slots')
    return Object.entries(this.get('matches'))
      .toSorted(([, one], [, other]) => other - one)
      .map(([key, count]) => ({
        key,
        date: new Date(Number(key)),
        percentage: slots ? Math.round((count / slots) * 100) : 0,
      }))
  }

  getCollection(key: string) {
    const { day } = this.options
    const range = { startTime: day, endTime: getDayAfter(day, 1) }
    return new VisitReleaseAndAllocateCollection(this.get('matchData')[key] ?? [], range)
  }
}
