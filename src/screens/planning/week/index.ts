export { VisitPlanWeeklyView as WeekBoardView } from './VisitPlanWeeklyView'
