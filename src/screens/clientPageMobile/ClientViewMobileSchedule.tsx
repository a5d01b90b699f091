import type { Client } from '../../model/client/Client'
import { ScheduleCalendar } from '../schedule'

/** The client's weeks, to look at. */
export const ClientViewMobileSchedule = ({ client }: { client: Client }) => (
  <ScheduleCalendar client={client} mobile />
)
