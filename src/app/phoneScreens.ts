import { delay } from '../common/clock'
import { loadAhead } from './loadAhead'
import type { Screens } from './screens'

const visitProcess = () => import('../screens/visit/VisitScreen')

/** Once the day is open, loads the screen that carers need next: on an old phone they would have to wait for it. */
async function day() {
  const screen = await import('../screens/day/NurseDay')
  void delay(1000).then(() => loadAhead(visitProcess))
  return screen
}

/** The screens that a carer can open, on the phone page and in the office's browser. */
export const phoneScreens: Screens = {
  day,
  visitProcess,
  weeklyCalendar: () => import('../screens/schedule/calendar/WeeklyCalendar'),
  visitProcessAdditionalCarer: () => import('../screens/visit/additional/AdditionalCarerScreen'),
  otherCarersVisits: () => import('../screens/day/DailyScheduleView'),
  visitCreate: () => import('../screens/newVisit/VisitCreateNurseView'),
  eventCreate: () => import('../screens/newVisit/EventCreateNurseView'),
  clientPageMobile: () => import('../screens/clientPageMobile/ClientPageMobile'),
  profile: () => import('../screens/profile/Profile'),
  emergencyMessage: () => import('../screens/profile/EmergencyMsg'),
  bedMonitor: () => import('../screens/bedMonitor/BedMonitor'),
  messages: () => import('../screens/messages/Messages'),
  compose: () => import('../screens/messages/Compose'),
}
