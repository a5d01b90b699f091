export { AssignmentTools } from './AssignmentTools'
export { CurrentlyRunningOptimizationView } from './CurrentlyRunningOptimizationView'
export { ReleaseAllItem } from './VisitReleaseVisibleConfirmation'
export { VisitPlanShowReportedTimesView } from './VisitPlanShowReportedTimesView'
