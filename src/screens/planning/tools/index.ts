export { AssignmentTools } from './AssignmentTools'
export { CurrentlyRunningOptimizationView } from './CurrentlyRunningOptimizationView'
export { ReleaseAllItem } from './ReleaseAllItem'
export { VisitPlanShowReportedTimesView } from './VisitPlanShowReportedTimesView'
