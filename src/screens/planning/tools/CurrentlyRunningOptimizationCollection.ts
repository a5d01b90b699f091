import { ApiUrls } from '../../../common/ApiUrls'
import { Collection } from '../../../model/Collection'
import { Model, type ChangeOptions } from '../../../model/Model'
import type { RunningRecord } from '../../../model/visit/AssignmentRecord'
import type { Board } from '../Board'

/** A smart assignment that the back end is working on. */
export class CurrentlyRunningOptimizationModel extends Model<RunningRecord> {
  protected override defaults(): RunningRecord {
    return { startDate: null, endDate: null, teamIds: [], startedAtDate: null }
  }

  protected override keepsNull() {
    return true
  }

  getStartDate() {
    return this.get('startDate')
  }

  getEndDate() {
    return this.get('endDate')
  }

  getTeamIds() {
    return this.get('teamIds')
  }

  getStartedAtDate() {
    return this.get('startedAtDate')
  }

  /** Whether it plans anything that the board shows. */
  concerns({ startDate, endDate, selectedTeams }: Pick<Board, 'startDate' | 'endDate' | 'selectedTeams'>) {
    const [start, end, teams] = [this.getStartDate(), this.getEndDate(), this.getTeamIds()]
    if (!start || !end || startDate.getTime() >= end || endDate.getTime() <= start) return false
    return selectedTeams === 'all' || !teams || teams.some((id) => selectedTeams.includes(id))
  }
}

/** All smart assignments under way. @public */
export class CurrentlyRunningOptimizationCollection extends Collection<CurrentlyRunningOptimizationModel> {
  protected make(values: Partial<RunningRecord>, options: ChangeOptions) {
    return new CurrentlyRunningOptimizationModel(values, options)
  }

  override url() {
    return ApiUrls.API_V1_CURRENTLY_RUNNING_OPTIMIZATIONS
  }

  override parse(answer: { optimizations?: RunningRecord[] }) {
    return answer.optimizations ?? []
  }
}

/** One list, shared by the button that starts an assignment and the indicator that shows it. */
export const runningOptimizations = new CurrentlyRunningOptimizationCollection()
