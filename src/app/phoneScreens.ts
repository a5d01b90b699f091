import type { ScreenLoader } from './screens'

/** What a carer can open, on the phone page and in the office's browser. */
export const phoneScreens: Record<string, ScreenLoader> = {
  signIn: () => import('../screens/signin/MobileLogin'),
  day: () => import('../screens/day/NurseDay'),
  lostPassword: () => import('../screens/signin/LostPass'),
  visitProcess: () => import('../screens/visit/VisitScreen'),
}
