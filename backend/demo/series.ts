import { TIME_MINUTE } from '../../src/common/constants'
import { emptyVisit } from '../visits/Visit'
import { weekdayOf } from '../zone'
import { type DemoSeries, demoClients } from './clientList'
import type { Demo } from './Demo'
import { carerId } from './people'

/** What carers read about a visit, by its first service. */
const instructions: Record<number, [english: string, finnish: string]> = {
  1: ['Help with washing and dressing. Breakfast.', 'Auta pesussa ja pukeutumisessa. Aamupala.'],
  3: ['Measure before the meal, then insulin.', 'Mittaa ennen ateriaa, sitten insuliini.'],
  4: ['Medicines. Make sure they are swallowed.', 'Lääkkeet. Varmista, että ne nielaistaan.'],
  5: ['Lunch and a chat.', 'Lounas ja juttuhetki.'],
  6: [
    'Change the dressing. Take a photo if it looks worse.',
    'Vaihda sidos. Ota kuva, jos haava näyttää pahemmalta.',
  ],
  7: ['Monthly chat about the service.', 'Kuukausikeskustelu palvelusta.'],
  9: ['Shopping list is on the fridge.', 'Kauppalista on jääkaapin ovessa.'],
  10: ['Weigh before breakfast, in light clothes.', 'Punnitse ennen aamupalaa kevyissä vaatteissa.'],
  11: ['Sleep in the room beside the stairs.', 'Nuku portaiden viereisessä huoneessa.'],
  13: ['Vacuum, floors, bathroom.', 'Imurointi, lattiat, kylpyhuone.'],
  14: ['Go along and write down what was agreed.', 'Lähde mukaan ja kirjaa, mitä sovittiin.'],
}
export const instructionFor = (demo: Demo, services: number[]) => demo.say(...instructions[services[0]!]!)

/** The first day of a series: with weekdays, one of these. */
function firstDay(demo: Demo, { frequency, begins, ends = 0 }: DemoSeries) {
  const past = demo.today - Math.max(demo.backend.settings.demoDays, 7 - ends)
  const start = begins ? demo.next(1) : past
  const weekdays = /weekdays: ([\d,]+)/
    .exec(frequency ?? '')?.[1]
    ?.split(',')
    .map(Number)
  let day = start
  while (weekdays && !weekdays.includes(weekdayOf(day))) day++
  return day
}

export function addSeries(demo: Demo) {
  const { visits, clients } = demo.backend
  for (const [place, { series }] of demoClients.entries()) {
    const client = clients.table.get(place + 1)!
    const { defaultVisitTypeId, serviceForm } = client.clientServiceInformation
    for (const plan of series) {
      const day = firstDay(demo, plan)
      const slotStartTime = demo.at(day, plan.at)
      const visit = {
        ...emptyVisit({
          recurrenceId: 0,
          origSlotStart: slotStartTime,
          slotStartTime,
          slotEndTime: slotStartTime + (plan.minutes + (plan.flexible ?? 0)) * TIME_MINUTE,
          duration: plan.minutes,
          preferredCarerId: client.id === 1 ? carerId(1) : null,
        }),
        client_id: client.id,
        requiredUsers: plan.carers ?? 1,
        requiredCompliances: plan.certifications ?? [],
        description: instructionFor(demo, plan.services),
        services: [...new Set([...plan.services, 11])],
        visitTypeId: defaultVisitTypeId,
        serviceFormId: serviceForm?.id ?? null,
      }
      visits.newSeries(visit, {
        frequency: plan.frequency ?? 'days: 1',
        seriesStartTime: demo.at(day, '00:00'),
        seriesEndTime: plan.ends === undefined ? null : demo.at(demo.today + plan.ends + 1, '00:00'),
      })
    }
  }
}
