import type { CareplanRowRecord } from '../../src/model/careplan/CareplanRecord'
import { careplanTable, careplanTemplateTable, type StoredCareplan } from '../resources/careplans'
import { chance, type Demo } from './Demo'

type Words = [english: string, finnish: string]

interface Category {
  name: Words
  need: Words
  goal: Words
  interventions: Words
  services: number[]
}

/** The categories of the template, the most needed ones first: a short plan has only those. */
const categories: Category[] = [
  {
    name: ['Nutrition', 'Ravitsemus'],
    need: ['help with meals', 'apua aterioilla'],
    goal: [
      'Eats three meals a day and keeps a steady weight',
      'Syö kolme ateriaa päivässä, paino pysyy ennallaan',
    ],
    interventions: [
      'Heat the meal and stay at the table.\nOffer a drink at each visit.\nWeigh once a week.',
      'Lämmitä ateria ja ole seurana.\nTarjoa juotavaa joka käynnillä.\nPunnitse kerran viikossa.',
    ],
    services: [9, 10],
  },
  {
    name: ['Medication', 'Lääkehoito'],
    need: ['from the dosette box', 'dosetista'],
    goal: ['Takes the right medicines at the right time', 'Ottaa oikeat lääkkeet oikeaan aikaan'],
    interventions: [
      'Give the medicines and make sure they are swallowed.',
      'Anna lääkkeet ja varmista, että ne tulevat nielaistua.',
    ],
    services: [4],
  },
  {
    name: ['Mobility', 'Liikkuminen'],
    need: ['walking frame, risk of falls', 'rollaattori, kaatumisvaara'],
    goal: ['Walks at home safely every day', 'Liikkuu kotona turvallisesti joka päivä'],
    interventions: [
      'Walk to the window and back together.\nMake sure shoes are on.',
      'Kävelkää yhdessä ikkunalle ja takaisin.\nTarkista, että kengät ovat jalassa.',
    ],
    services: [],
  },
  {
    name: ['Hygiene', 'Hygienia'],
    need: ['help with washing', 'apua peseytymisessä'],
    goal: ['Clean and comfortable, skin unbroken', 'Olo on puhdas ja hyvä, iho ehjä'],
    interventions: [
      'Shower twice a week, a wash on other mornings.\nCheck the heels and back.',
      'Suihku kahdesti viikossa, muulloin aamupesu.\nKatso kantapäät ja selkä.',
    ],
    services: [1],
  },
  {
    name: ['Mood', 'Mieliala'],
    need: ['low in the evenings', 'alakuloa iltaisin'],
    goal: ['Has something to look forward to', 'Päivissä on jotain, mitä odottaa'],
    interventions: [
      'Take time to chat. Tell the office if getting up is a struggle.',
      'Varaa aikaa jutteluun. Kerro toimistolle, jos sängystä nousu ei huvita.',
    ],
    services: [5],
  },
  {
    name: ['Sleep', 'Uni'],
    need: ['wakes at night', 'heräilee öisin'],
    goal: ['Sleeps six hours', 'Nukkuu kuusi tuntia'],
    interventions: [
      'No coffee after two. Air the bedroom.',
      'Ei kahvia kello 14:n jälkeen. Tuuleta makuuhuone.',
    ],
    services: [],
  },
  {
    name: ['Home', 'Koti'],
    need: ['cleaning and shopping', 'siivous ja kauppa-asiat'],
    goal: ['A home that is easy to get around', 'Kotona on helppo liikkua'],
    interventions: [
      'Clean every second week. Keep the floors clear.',
      'Siivoa joka toinen viikko. Pidä lattiat vapaina.',
    ],
    services: [9, 13],
  },
  {
    name: ['Safety', 'Turvallisuus'],
    need: ['forgets the cooker', 'unohtaa lieden päälle'],
    goal: ['Lives at home without accidents', 'Asuu kotona ilman tapaturmia'],
    interventions: [
      'Check the cooker and the door before you leave. Make sure the alarm bracelet is on.',
      'Tarkista liesi ja ovi ennen lähtöä. Turvaranneke on ranteessa.',
    ],
    services: [],
  },
  {
    name: ['Social life', 'Ihmissuhteet'],
    need: ['family lives far away', 'omaiset asuvat kaukana'],
    goal: ['Meets others once a week', 'Tapaa muita kerran viikossa'],
    interventions: ['Give a reminder about the Thursday club.', 'Muistuta torstain kerhosta.'],
    services: [],
  },
]

/** Client 3 has no data; the service of 5 has ended, that of 7 hasn't begun. */
const withoutPlan = [3, 5, 7, 13, 18, 23]
const neverLocked = [9, 12, 16, 22]

export function addCareplans(demo: Demo) {
  const { store } = demo.backend
  const { say, today } = demo
  const plans = careplanTable(store)
  const created = (days: number) => ({
    createdUser: demo.account('manager').id,
    createdTimestamp: demo.at(today - days, '09:40'),
  })
  const row = (
    { name, need, goal, interventions, services }: Category,
    status: number | null,
    days: number,
  ) => ({
    id: store.nextId('careplanRow'),
    category: say(...name),
    status,
    need: say(...need),
    goal: say(...goal),
    interventions: say(...interventions),
    services,
    isDeleted: false,
    parentId: null,
    ...created(days),
  })

  careplanTemplateTable(store).insert({
    ...created(400),
    rows: categories.map((category) => ({ ...row(category, null, 400), need: '' })),
  })

  const priority = (client: number, place: number) => [0, 0, 2, 2, 3][Math.floor(chance(client, place) * 5)]!

  function add(client: number, count: number) {
    const isLocked = !neverLocked.includes(client)
    const rows = categories
      .slice(0, count)
      .map((category, place): CareplanRowRecord => row(category, priority(client, place), 200 - client))
    return plans.insert({
      client,
      review: null,
      locked: isLocked,
      // So far ahead that nobody is reminded yet, except for client 6.
      needsReviewDate: isLocked ? demo.at(client === 6 ? today + 1 : today + 30 + 3 * client, '00:00') : null,
      rows,
      ...created(200 - client),
    })
  }

  /** Adds a version of the plan that was reviewed some days ago and has one row less. */
  function addReview(plan: StoredCareplan, days: number, notes: Words) {
    const { id, ...version } = plan
    plans.insert({
      ...version,
      review: say(...notes),
      needsReviewDate: demo.at(today - days + 4, '00:00'),
      reviewDate: demo.at(today - days, '14:20'),
      reviewUser: demo.account('manager').id,
      rows: plan.rows
        .slice(0, -1)
        .map((one) => ({ ...one, id: store.nextId('careplanRow'), parentId: one.id })),
    })
  }

  for (let client = 1; client <= 24; client++) {
    if (withoutPlan.includes(client)) continue
    const plan = add(client, client === 1 ? 9 : 3 + (client % 7))
    if (client !== 1) continue
    addReview(plan, 120, ['Walks better than in spring.', 'Liikkuu paremmin kuin keväällä.'])
    const latest: Words = ['Sleeps badly: category added.', 'Nukkuu huonosti: lisätty osa-alue.']
    addReview(plan, 35, latest)
    plans.update({ ...plan, review: say(...latest) })
  }
}
