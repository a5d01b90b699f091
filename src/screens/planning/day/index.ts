export { DayBoardView, DayPreview } from './DayBoardView'
export { DayView } from './DayView'
export { PlanningPage } from './PlanningPage'
export { getTeamColor, TeamDot } from './TeamDot'
