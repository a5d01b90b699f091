import type { Backend } from '../backend'
import { addCareplans } from './careplans'
import { addClients } from './clients'
import { addExtras, changeTwoNextWeek, fillPastDay, planDay } from './days'
import { Demo } from './Demo'
import { addMany } from './many'
import { addMedicationRegister, addMedicines } from './medicines'
import { addAbsences, addOfficeWork, raiseNotifications } from './office'
import { addRiskAssessmentForms } from './riskAssessmentForms'
import { addRisks, addVouchers } from './risks'
import { addSeries } from './series'
import { Today } from './today'
import { Values } from './values'
import { addWorkTimes, placeAroundNow, reportWork } from './workTimes'

/** How many days ahead are planned. */
const daysAhead = 7

interface Progress {
  id: number
  /** The day that was today at the last start. */
  today: number
  /** The last day that has its visits. */
  planned: number
}

const progressOf = ({ store }: Backend) => store.table<Progress>('demo_progress')

/** Whether the data file holds a demo organisation, whatever the settings say now. */
export const holdsDemo = (backend: Backend) => progressOf(backend).count > 0

/** Adds the demo organisation's clients, their plan and the days around today. */
export function seedDemo(backend: Backend) {
  const demo = new Demo(backend)
  addClients(demo)
  addMedicationRegister(demo)
  addMedicines(demo)
  addRiskAssessmentForms(demo)
  addCareplans(demo)
  addSeries(demo)
  addAbsences(demo)
  addWorkTimes(demo)
  const notable = fillDays(demo, demo.today - backend.settings.demoDays)
  changeTwoNextWeek(demo)
  addOfficeWork(demo)
  addRisks(demo)
  addVouchers(demo)
  raiseNotifications(demo, notable)
  addMany(demo)
  progressOf(backend).insert({ today: demo.today, planned: demo.today + daysAhead })
}

/** Fills the days since the last start. Keeps what users have changed, and leaves any other organisation alone. */
export function continueDemo(backend: Backend) {
  const [last] = progressOf(backend).all()
  const demo = new Demo(backend)
  if (!backend.settings.demo || !last || last.today >= demo.today) return
  fillDays(demo, last.today, last.planned)
  progressOf(backend).update({ ...last, today: demo.today, planned: demo.today + daysAhead })
}

/** Documents past days, builds today around the current moment, and plans some days ahead. */
function fillDays(demo: Demo, first: number, planned = first - 1) {
  for (let day = Math.max(first, planned + 1); day <= demo.today + daysAhead; day++) addExtras(demo, day)
  const values = new Values(demo)
  for (let day = first; day < demo.today; day++) {
    fillPastDay(demo, values, day)
    reportWork(demo, day)
  }
  placeAroundNow(demo)
  const today = new Today(demo, values)
  const notable = { ...today.carer1(), ...today.others() }
  today.rest()
  for (let day = Math.max(demo.today, planned) + 1; day <= demo.today + daysAhead; day++) planDay(demo, day)
  return notable
}
