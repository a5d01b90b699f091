import { TIME_MINUTE } from '../../src/common/constants'
import type { Visit } from '../visits/Visit'
import { endOf, startOf } from '../visits/Visit'
import { visitPlaceTable } from '../catalogueTables'
import { Crew, withCarers } from './Crew'
import { addLog, cancelled, documented, past, singleVisit, store, untouchedVisits } from './days'
import type { Demo } from './Demo'
import { certificationIds } from './catalogues'
import { carerId } from './people'
import { dressing, signature } from './png'
import type { Values } from './values'

/** Builds today around the moment, with visits in every state. */
export class Today {
  readonly #demo: Demo
  readonly #values: Values
  readonly #crew: Crew
  #open: Visit[]

  constructor(demo: Demo, values: Values) {
    this.#demo = demo
    this.#values = values
    const visits = untouchedVisits(demo, demo.today)
    this.#open = visits.map((visit) => withCarers(visit, [], 0))
    this.#crew = new Crew(demo, demo.today, visits)
  }

  /**
   * Takes the client's visit of today that is nearest to the new time, or to a clock time, and moves it to `after`
   * minutes from the moment. Adds one if there is none.
   */
  #take(
    client: number,
    after: number,
    minutes: number,
    carers: number[],
    services?: number[],
    clock?: string,
  ) {
    const start = this.#demo.around(after)
    const wanted = clock ? this.#demo.at(this.#demo.today, clock) : start
    const distance = (visit: Visit) => Math.abs(startOf(visit) - wanted)
    const [nearest] = this.#open
      .filter((visit) => visit.client_id === client)
      .toSorted((one, other) => distance(one) - distance(other))
    this.#open = this.#open.filter((visit) => visit !== nearest)
    const visit = nearest ?? singleVisit(this.#demo, client, start, minutes, services ?? [4])
    const slot = { slotStartTime: start, slotEndTime: start + minutes * TIME_MINUTE, duration: minutes }
    const moved = {
      ...visit,
      services: services ? [...new Set([...services, 11])] : visit.services,
      recurrenceInfo: { ...visit.recurrenceInfo, ...slot },
    }
    for (const carer of carers) this.#crew.reserve(carer, start, start + minutes * TIME_MINUTE)
    return withCarers(moved, carers, start)
  }

  #done = (visit: Visit, late = 0) =>
    documented(
      this.#demo,
      this.#values,
      visit,
      startOf(visit) + late * TIME_MINUTE,
      endOf(visit) + (late ? late - 3 : -2) * TIME_MINUTE,
    )

  #store(visit: Visit) {
    const stored = store(this.#demo, visit)
    const isLogged = this.#demo.backend.visits.logs.where('visitId = ?', stored.id).length > 0
    if (!isLogged) addLog(this.#demo, stored)
    return stored
  }

  carer1() {
    const demo = this.#demo
    const [maeve, declan] = [carerId(1), carerId(2)]
    const { say } = demo
    const [dayCentre] = visitPlaceTable(demo.backend.store).all()

    this.#store(
      this.#everything(
        this.#done(this.#take(1, -180, 45, [maeve], [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 13], '08:00')),
      ),
    )
    const told = this.#store({
      ...this.#done(this.#take(9, -120, 30, [maeve])),
      notes: say(
        'Front door lock sticks, please ring the housing office.',
        'Ulko-oven lukko jumittaa, soittakaa huoltoon.',
      ),
    })
    const missed = this.#take(10, -75, 30, [maeve])
    const notThere = this.#store(
      cancelled(
        demo,
        missed,
        'CLIENT_NOT_PRESENT',
        say('Rang twice, nobody at home', 'Soitin kahdesti, ei kotona'),
        demo.around(-70),
      ),
    )
    this.#store({
      ...documented(demo, this.#values, this.#take(6, -20, 30, [maeve]), demo.around(-18), null),
      notes: say('Slept badly, ', 'Nukkunut huonosti, '),
    })
    const flexible = this.#take(8, 20, 45, [maeve, declan])
    flexible.recurrenceInfo.slotEndTime += 30 * TIME_MINUTE
    this.#store({ ...flexible, requiredUsers: 2 })
    this.#store(this.#meeting(maeve))
    this.#store(this.#take(13, 120, 30, [maeve], [4]))
    this.#store({
      ...this.#take(17, 180, 30, [maeve], [5]),
      taskType: { type: 'CLIENT_VISIT', taskName: null, visitPlannedLocation: dayCentre! },
    })
    this.#store({
      ...this.#take(14, 240, 45, [maeve], [4, 6]),
      requiredCompliances: [certificationIds.medicines],
    })
    // The day is full.
    this.#crew.reserve(maeve, demo.at(demo.today, '00:00'), demo.at(demo.today + 1, '00:00'))
    return { told, notThere }
  }

  /** Every kind of value, with a photo, a signature and a medicine that was refused. */
  #everything(visit: Visit): Visit {
    const { pictures, clients } = this.#demo.backend
    const values = this.#values
    const timestamp = visit.actualEndTime! - 4 * TIME_MINUTE
    const photograph = pictures.store('images', dressing())
    const refused = clients.medicinesOf(1).find(({ morning }) => morning === 0.5)!
    const medicines = values.medicinesGiven(
      {
        ...visit,
        recurrenceInfo: { ...visit.recurrenceInfo, origSlotStart: this.#demo.at(this.#demo.today, '08:00') },
      },
      {
        medicine: refused.id,
        reason: 1,
        notes: this.#demo.say('Wants to ask the doctor first', 'Haluaa kysyä ensin lääkäriltä'),
      },
    )
    const exact = new Map<number, string | number>([
      [values.elementOf(4), medicines],
      [values.elementOf(5, 1), this.#demo.say('Sang in the kitchen', 'Lauleli keittiössä')],
      [values.elementOf(6, 1), this.#demo.say('Clean, 2 cm, no redness', 'Siisti, 2 cm, ei punoitusta')],
      [values.elementOf(6, 2), String(photograph)],
      [values.elementOf(7), signature()],
      [values.elementOf(9, 2), this.#demo.say('Milk, bread, batteries', 'Maitoa, leipää, paristoja')],
      [values.elementOf(11, 1), this.#demo.say('A good morning.', 'Hyvä aamu.')],
    ])
    const others = visit.serviceValues.filter(({ serviceElementId }) => !exact.has(serviceElementId!))
    const own = [...exact].map(([serviceElementId, value]) => {
      return { id: null, visitId: null, serviceElementId, value, timestamp }
    })
    return { ...visit, serviceValues: [...others, ...own] }
  }

  #meeting(carer: number): Visit {
    const demo = this.#demo
    const visit = singleVisit(demo, null, demo.around(75), 30, [])
    const { companyAddress } = demo.backend.organisation.record
    const place = { ...companyAddress, nameEN: 'Office', nameFI: 'Toimisto' }
    const taskName = demo.say('Team meeting', 'Tiimipalaveri')
    this.#crew.reserve(carer, demo.around(75), demo.around(105))
    return {
      ...withCarers(visit, [carer], demo.around(75)),
      services: [],
      taskType: { type: 'CARER_TASK', taskName, visitPlannedLocation: place },
    }
  }
  /** A carer other than 1 and 2 who works then, and is free if possible. */
  #someone(after: number, minutes: number, ...others: number[]) {
    const time = { start: this.#demo.around(after), end: this.#demo.around(after + minutes) }
    const taken = [carerId(1), carerId(2), ...others]
    const working = this.#crew.working(time).filter((carer) => !taken.includes(carer))
    return working.find((carer) => this.#crew.isFree(carer, time)) ?? working[0] ?? carerId(2)
  }

  /** Visits that need attention. */
  others() {
    const demo = this.#demo
    const late = this.#store(this.#take(4, -40, 30, [this.#someone(-40, 30)]))
    const again = this.#done(this.#take(12, -110, 30, [this.#someone(-110, 30)]), 20)
    const lateOnes = [late, this.#store({ ...again, status: 'RESTARTED' })]

    const away = this.#done(this.#take(15, -80, 30, [this.#someone(-80, 30)]), 18)
    away.visitLocation.startLocationLat += 0.018
    const verificationError = demo.backend.visits.wrongPlaces(away)
    const wrongPlace = this.#store({ ...away, verificationError })
    lateOnes.push(wrongPlace)

    const main = this.#someone(-10, 45)
    const together = this.#take(16, -10, 45, [main, this.#someone(-10, 45, main)])
    const { additionalNurseActivities } = documented(demo, this.#values, together, demo.around(-8), null)
    this.#store({ ...together, requiredUsers: 2, additionalNurseActivities })

    const twice = this.#someone(45, 45)
    this.#store(this.#take(18, 45, 30, [twice]))
    this.#store(this.#take(19, 60, 30, [twice]))

    const outside = { start: demo.around(90), end: demo.around(120) }
    const offDuty = [4, 6, 7, 8, 10, 11].map(carerId).find((carer) => !this.#crew.works(carer, outside))!
    this.#store(this.#take(20, 90, 30, [offDuty]))
    const description = demo.say('Only today: take the rubbish out too.', 'Vain tänään: vie myös roskat.')
    this.#store({ ...this.#take(11, 150, 45, [this.#someone(150, 45)]), description })
    return { lateOnes, wrongPlace }
  }

  /** All other visits: done, under way or ahead, and twelve that still lack a carer. */
  rest() {
    const demo = this.#demo
    const isAhead = (visit: Visit) => startOf(visit) > demo.around(30)
    const isNight = (visit: Visit) => startOf(visit) >= demo.at(demo.today, '22:00')
    const ahead = this.#open.filter((visit) => isAhead(visit) && !isNight(visit))
    while (ahead.length < 12) {
      const place = ahead.length
      const client = this.#dropEarlier(ahead) ?? 8 + place
      ahead.push(singleVisit(demo, client, demo.around(60 + 10 * place), 30, [5]))
      this.#open.push(ahead.at(-1)!)
    }
    const unallocated = Array.from(
      { length: 12 },
      (_, place) => ahead[Math.floor((place * ahead.length) / 12)]!,
    )
    for (const [place, visit] of unallocated.entries()) {
      const requiredUsers = place === 3 || place === 8 ? 2 : 1
      const half = place === 3 ? this.#crew.allocate(visit) : visit
      this.#store({ ...half, requiredUsers })
    }
    for (const visit of this.#open) {
      if (!unallocated.includes(visit)) this.#store(this.#asOfNow(this.#crew.allocate(visit, true)))
    }
  }

  /** Late in the day, deletes an earlier single visit to make room, and returns its client. */
  #dropEarlier(ahead: Visit[]) {
    const { series, table } = this.#demo.backend.visits
    const earlier = this.#open.find(
      (visit) => !ahead.includes(visit) && !series.get(visit.recurrenceInfo.recurrenceId)!.frequency,
    )
    if (!earlier) return undefined
    table.delete(earlier.id!)
    this.#open = this.#open.filter((visit) => visit !== earlier)
    return earlier.client_id
  }

  #asOfNow(visit: Visit): Visit {
    const { plannedStartTime: start, plannedEndTime: end } = visit
    const { moment } = this.#demo
    if (start === null || end === null || start > moment - 2 * TIME_MINUTE) return visit
    if (end < moment - 10 * TIME_MINUTE) return past(this.#demo, this.#values, visit)
    return documented(this.#demo, this.#values, visit, start + TIME_MINUTE, null)
  }
}
