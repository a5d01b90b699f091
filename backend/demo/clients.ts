import { TIME_DAY } from '../../src/common/constants'
import type {
  ClientRecord,
  ConditionRecord,
  ContactRecord,
  LaboratoryResultRecord,
  NamedEntryRecord,
} from '../../src/model/client/ClientRecord'
import { emptyClient, type StoredClient } from '../clients'
import { emptyUser } from '../people'
import { carerId, demoPhone, finnishIdentityCode } from './people'
import { chance, type Demo, pick } from './Demo'
import { type DemoClient, demoClients } from './clientList'
import { portrait } from './png'
import { serviceEventsKey } from './settings'
import { demoAddress } from './towns'

type Words = [english: string, finnish: string]

const access: Words[] = [
  ['Key box beside the door, code 4471', 'Avainsäilö oven vieressä, koodi 4471'],
  ['Ring the bell and wait, walks slowly', 'Soita ovikelloa ja odota, kävelee hitaasti'],
  ['Back door is open in the daytime', 'Takaovi on päivisin auki'],
  ['Key at the office', 'Avain toimistolla'],
  ['Neighbour downstairs has a spare key', 'Alakerran naapurilla on vara-avain'],
]

const hobbies: Words[] = [
  ['Knitting and the radio', 'Neulominen ja radio'],
  ['Crosswords', 'Ristikot'],
  ['Garden birds', 'Pihan linnut'],
  ['Card games on Thursdays', 'Korttipeli torstaisin'],
  ['Old films', 'Vanhat elokuvat'],
]

const accommodations = ['SINGLE', 'BUNGALOW', 'FLAT', 'TERRACED', 'APARTMENT'] as const

const named = (...names: Words[]): NamedEntryRecord[] =>
  names.map(([nameEN, nameFI], place) => ({ id: place + 1, nameFI, nameEN, customEntry: false }))

const birthOf = (demo: Demo, id: number, { born }: DemoClient) => {
  if (id !== 1) return born
  const birthday = new Date((demo.today + 3) * TIME_DAY).toISOString().slice(5, 10)
  return `${birthday === '02-29' ? 1936 : 1938}-${birthday}`
}

function ordinary(demo: Demo, id: number, entry: DemoClient): StoredClient {
  const { isFinnish, say, today, backend } = demo
  const organisation = backend.settings.demoOrg
  const words = (list: readonly Words[]) => say(...pick(list, id, list.length))
  const born = birthOf(demo, id, entry)
  const [firstnames, lastname] = isFinnish ? entry.finnish : entry.irish
  const empty = emptyClient()
  const address = demoAddress(
    organisation,
    id === 2 ? 1 : id === 14 ? 13 : id,
    id === 2 ? 4 : id === 14 ? 16 : id + 3,
  )
  return {
    ...empty,
    id,
    firstnames,
    lastname,
    gender: entry.gender,
    dateOfBirth: born && demo.at(Date.parse(born) / TIME_DAY, '12:00'),
    healthCareId: born && isFinnish ? finnishIdentityCode(born, id) : born ? `S${70_000 + id * 37}` : '',
    customId: String(2000 + id),
    phone: demoPhone(organisation, 300 + id),
    clientAddress: { ...address, accessToHome: words(access) },
    clientServiceInformation: {
      ...empty.clientServiceInformation,
      serviceStartDate: demo.at(today - 200 - 11 * id, '00:00'),
      serviceForm: { id: (id % 3) + 1 },
      defaultVisitType: { id: (id % 3) + 1 },
      defaultVisitTypeId: (id % 3) + 1,
    },
    clientAccommodation: {
      type: pick(accommodations, id, 5),
      livingAlone: ![1, 2, 13, 14].includes(id),
      notes: '',
    },
    clientPersonalInformation: { ...empty.clientPersonalInformation, hobbies: words(hobbies) },
    services: entry.series.length ? [{ description: '', clientService: { service: 1 } }] : [],
    equipments: chance(id, 7) > 0.6 ? named(['Walking frame', 'Rollaattori']) : [],
    allergies: chance(id, 8) > 0.8 ? named(['Penicillin', 'Penisilliini']) : [],
    nurses: entry.series.length ? [carerId((id % 8) + 1)] : [],
    diagnosis: [],
  } as StoredClient
}

/** Three months of blood tests. */
function laboratoryResults(demo: Demo): LaboratoryResultRecord[] {
  const tests: [code: string, unit: string, reference: string, values: number[]][] = [
    ['B -Hb', 'g/l', '117 - 155', [128, 124, 126]],
    ['P -K', 'mmol/l', '3.3 - 4.9', [4.1, 4.4, 4.2]],
    ['P -Krea', 'umol/l', '50 - 90', [84, 93, 88]],
    ['P -INR', '', '2.0 - 3.0', [2.4, 3.2, 2.6]],
  ]
  return tests.flatMap(([code, unit, referenceValue, values]) =>
    values.map((value, month) => ({
      resultDate: demo.at(demo.today - 30 * month - 5, '09:00'),
      code,
      value: demo.written(value),
      unit,
      referenceValue: demo.written(referenceValue),
    })),
  )
}

const conditions = (demo: Demo): ConditionRecord[] => {
  const date = (daysAgo: number) => new Date((demo.today - daysAgo) * TIME_DAY).toISOString().slice(0, 10)
  return [
    {
      id: 1,
      name: demo.say('High blood pressure', 'Kohonnut verenpaine'),
      description: demo.say('Measured every morning', 'Mitataan joka aamu'),
      targets: demo.say('Below 150/90', 'Alle 150/90'),
      noticed: date(2200),
      closed: null,
      services: [
        {
          description: demo.say(
            'Sitting, after five minutes of rest',
            'Istuen, viiden minuutin levon jälkeen',
          ),
          clientConditionService: { service: 2 },
        },
      ],
    },
    {
      id: 2,
      name: demo.say('Leg ulcer', 'Säärihaava'),
      description: '',
      targets: demo.say('Healed by summer', 'Umpeutuu kesään mennessä'),
      noticed: date(160),
      closed: date(20),
      services: [],
    },
  ]
}

/** The feed with the values of the sensors in a client's home. */
const sensorFeed = (feed: string) => ({
  sensorFeedId: { key: 'sensorFeedId', c1: feed, c2: null, c3: null, t1: null },
})

/** A client with data in every field. */
function kathleen(demo: Demo, client: StoredClient): Partial<StoredClient> {
  const { say } = demo
  const day = (daysAgo: number) => demo.at(demo.today - daysAgo, '00:00')
  const events = [
    { id: 'A1', name: say('Morning care', 'Aamuhoito'), start: day(100), isDefault: true },
    { id: 'A2', name: say('Help with a meal', 'Ruokailussa avustaminen'), start: day(100) },
  ]
  const serviceEvents = {
    function: {
      [say('HC', 'KH')]: {
        area: {
          [say('Day', 'Päivä')]: { serviceEvents: events },
          [say('Evening', 'Ilta')]: { serviceEvents: [{ id: 'B1', name: say('Evening care', 'Iltahoito') }] },
        },
      },
      [say('HN', 'KSH')]: {
        area: {
          [say('Day', 'Päivä')]: { serviceEvents: [{ id: 'C1', name: say('Wound care', 'Haavanhoito') }] },
        },
      },
    },
  }
  return {
    ssnumber: '1234567T',
    email: say('kathleen@example.org', 'kerttu@example.org'),
    phone2: demoPhone(demo.backend.settings.demoOrg, 350),
    religion: say('Roman Catholic', 'Luterilainen'),
    hasImage: true,
    ravaIndex: 2.4,
    mmse: 26,
    additionalInfo: say(
      'Likes to be called Kitty. Hears better on the left.',
      'Kuulee paremmin vasemmalla korvalla.',
    ),
    otherSieves: say('Memory clinic in spring', 'Muistipoliklinikka keväällä'),
    clientServiceInformation: {
      ...client.clientServiceInformation,
      referral: say('Discharged from hospital after a fall', 'Kotiutui sairaalasta kaatumisen jälkeen'),
      referralBy: say('Ballysampla Health Centre', 'Esimerkkilän terveysasema'),
      preferredCarerGender: 'FEMALE',
      contributionByInformalCarers: say('Daughter shops on Saturdays', 'Tytär käy kaupassa lauantaisin'),
      invoiceAddress: say('c/o Róisín Ballyvara', 'c/o Päivi Suonkallio'),
    },
    clientAddress: { ...client.clientAddress, address2: say('Rose Cottage', 'Ruusula') },
    clientHealthInformation: {
      weight: 75,
      resuscitationProhibition: true,
      rehabilitationPlan: say('Walks to the gate every day', 'Kävelee portille joka päivä'),
      medicineDrugStore: say('Harbour Pharmacy', 'Sataman apteekki'),
      medicineRepetitionContact: say('Daughter', 'Tytär'),
      targets: say('Stays living at home', 'Asuu kotona'),
      healthcareRegion: say('Ballysampla', 'Esimerkkilä'),
    },
    clientAccommodation: {
      type: 'TWO_STOREY',
      livingAlone: false,
      notes: say('Bedroom is upstairs, rail on the left', 'Makuuhuone yläkerrassa, kaide vasemmalla'),
    },
    clientPersonalInformation: {
      hobbies: say('Knitting, the radio, her garden', 'Neulominen, radio, puutarha'),
      contacts: say('Tea before anything else', 'Ensin kahvi, sitten muu'),
      groups: say('Parish choir', 'Seurakunnan kuoro'),
      interests: say('Follows the weather closely', 'Seuraa säätä tarkkaan'),
      workHistory: say('Teacher for 38 years', 'Opettaja 38 vuotta'),
    },
    clientAllowance: {
      pensionerCareAllowance: 'GRANTED',
      pensionerHousingAllowance: 'APPLIED',
      generalHousingAllowance: 'NOT_APPLIED',
      travelExpense: 'GRANTED',
    },
    services: [
      {
        description: say(
          'Wash, dress, breakfast. She chooses her clothes.',
          'Pesu, pukeminen, aamupala. Valitsee itse vaatteensa.',
        ),
        clientService: { service: 1 },
      },
      {
        description: say('Dosette box is in the blue cupboard', 'Dosetti on sinisessä kaapissa'),
        clientService: { service: 4 },
      },
    ],
    healthServices: [{ description: say('Left arm', 'Vasen käsivarsi'), clientService: { service: 2 } }],
    conditions: conditions(demo),
    injuries: named(['Hip fracture', 'Lonkkamurtuma']),
    allergies: named(['Penicillin', 'Penisilliini'], ['Nuts', 'Pähkinät']),
    sensitivities: named(['Adhesive plaster', 'Laastari']),
    equipments: named(['Walking frame', 'Rollaattori'], ['Shower chair', 'Suihkutuoli']),
    helptools: named(['Hearing aid', 'Kuulolaite']),
    nurses: [carerId(1), carerId(2)],
    unwantedNurses: [carerId(11)],
    custom1: {
      household: {
        key: 'household',
        c1: say('Cat, Misty', 'Kissa, Misu'),
        c2: '14',
        c3: null,
        t1: say('Shoes off at the door', 'Kengät jätetään eteiseen'),
      },
      [serviceEventsKey]: {
        key: serviceEventsKey,
        c1: null,
        c2: null,
        c3: null,
        t1: JSON.stringify(serviceEvents),
      },
      orvelaId: { key: 'orvelaId', c1: 'home-1', c2: null, c3: null, t1: null },
      ...sensorFeed('146967939'),
    },
    diagnosis: [
      {
        name: 'I10',
        description: say('Essential hypertension', 'Verenpainetauti'),
        start: day(2200),
        end: null,
      },
      {
        name: 'S72.0',
        description: say('Fracture of neck of femur', 'Reisiluun kaulan murtuma'),
        start: day(420),
        end: day(300),
      },
    ],
    risks: [
      {
        name: say('Falls', 'Kaatuminen'),
        considerationInCare: say('Always with the walking frame', 'Aina rollaattorin kanssa'),
        detailText: say('Fell in the hall last year', 'Kaatui eteisessä viime vuonna'),
        detailText2: '',
        level: 3,
        value: say('High risk of falling', 'Suuri kaatumisriski'),
      },
      {
        name: say('Bleeding', 'Verenvuoto'),
        considerationInCare: say('Takes a blood thinner', 'Käyttää verenohennuslääkettä'),
        detailText: '',
        detailText2: '',
        level: 2,
        value: say('Bleeds easily', 'Verenvuotoriski'),
      },
      {
        name: say('Weight loss', 'Painon lasku'),
        considerationInCare: say('Offer something to eat at each visit', 'Tarjoa syötävää joka käynnillä'),
        detailText: '',
        detailText2: '',
        level: 1,
        value: say('Eats little', 'Syö vähän'),
      },
    ],
    laboratoryData: { results: laboratoryResults(demo) },
  }
}

/** What is special about some of the clients. */
function notable(demo: Demo, client: StoredClient): Partial<ClientRecord> {
  const { today, say } = demo
  const service = client.clientServiceInformation
  const endOf = (day: number) => demo.at(day + 1, '00:00') - 1
  switch (client.id) {
    case 1:
      return kathleen(demo, client)
    case 3:
      return {
        clientAddress: {
          ...client.clientAddress,
          addressRoad: say('Mill & Quay Lane 3', 'Mylly & Ranta 3'),
          latitude: 0,
          longitude: 0,
          accessToHome: '',
        },
        clientPersonalInformation: { ...client.clientPersonalInformation, hobbies: '' },
        equipments: [],
        allergies: [],
      }
    case 4:
      return { clientServiceInformation: { ...service, serviceEndDate: endOf(today + 14) } }
    case 5:
      return { clientServiceInformation: { ...service, serviceEndDate: endOf(today - 31) } }
    case 6:
      return {
        medicineLabels: {
          morning: say('Before breakfast', 'Ennen aamupalaa'),
          am: say('Before lunch', 'Ennen lounasta'),
          pm: say('Afternoon', 'Iltapäivä'),
          evening: say('Before dinner', 'Ennen päivällistä'),
          night: say('Bedtime', 'Nukkumaan mennessä'),
        },
      }
    case 7:
      return { clientServiceInformation: { ...service, serviceStartDate: demo.at(demo.next(1), '00:00') } }
    case 8:
      return { nurses: [carerId(1), carerId(2)], unwantedNurses: [carerId(4)] }
    case 21:
      return { custom1: sensorFeed('146967940') }
    default:
      return {}
  }
}

/** Two contacts of client 1 who don't sign in. */
function addContacts(demo: Demo) {
  const { people, settings } = demo.backend
  const { say } = demo
  const [firstnames, lastname] = [say('Una', 'Laila'), say('Dunmarra', 'Metsäpelto')]
  for (const [type, first, last, number] of [
    ['GP', firstnames, lastname, 401],
    ['DISTRICT_NURSE', say('Noel', 'Ilona'), say('Ardkeeran', 'Saraheinä'), 402],
  ] as const) {
    const { id, ...address } = demoAddress(settings.demoOrg, 2, 10)
    const phonenumbers = { phoneMobile: '', phoneHome: '', phoneWork: demoPhone(settings.demoOrg, number) }
    const user = { ...emptyUser(), firstnames: first, lastname: last, phonenumbers, enabled: false }
    const person: ContactRecord = { ...user, ...address, type, clientId: 1 }
    people.save({ role: 'ROLE_CONTACT', username: '', secret: null, expired: false, person, clients: [1] })
  }
}

export function addClients(demo: Demo) {
  const { clients, teamMembers, pictures } = demo.backend
  for (const [place, entry] of demoClients.entries()) {
    const client = ordinary(demo, place + 1, entry)
    clients.table.insert({ ...client, ...notable(demo, client) })
    teamMembers.setTeams('client', client.id, [entry.team])
  }
  addContacts(demo)
  pictures.setOf('client', 1, portrait(4))
}
