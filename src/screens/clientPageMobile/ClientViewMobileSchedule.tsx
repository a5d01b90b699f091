import type { Client } from '../../model/client/Client'
import { ScheduleCalendar } from '../schedule'

/** The client's weekly calendar, read-only. */
export const ClientViewMobileSchedule = ({ client }: { client: Client }) => (
  <ScheduleCalendar client={client} mobile />
)
