import { TIME_DAY } from '../../src/common/constants'
import type { ServiceElementRecord, ServiceElementUiType } from '../../src/model/service/ServiceRecord'
import type { DayColumn, VisitTimeTypeRecord } from '../../src/model/settings/SettingsRecord'
import type { Backend } from '../backend'
import {
  certificationTable,
  dayStartPlaceTable,
  reasonCodeTable,
  serviceTable,
  visitPlaceTable,
  visitTypeTable,
} from '../catalogueTables'
import { addStartingLists } from '../startingLists'
import { servicePictures } from './servicePictures'
import { serviceEventsKey, whereaboutsOf } from './settings'
import { demoAddress } from './towns'

/** Ids of the six certifications; the last one is deleted. */
export const certificationIds = { firstAid: 1, medicines: 2, lifting: 3, hygiene: 4, driving: 5, deleted: 6 }

type Names = [english: string, finnish: string]
type Element = [
  uiType: ServiceElementUiType,
  names: Names,
  more?: Partial<ServiceElementRecord> & { options?: [english: string, finnish: string] },
]

const bounds = (minValue: number, maxValue: number, unit: string, decimalAmount = 0) => ({
  minValue,
  maxValue,
  unit,
  decimalAmount,
})

/** The services by id, beginning with 1. */
const services: [Names, Element[]][] = [
  [['Morning care', 'Aamutoimet'], [['CHECKBOX', ['Done', 'Tehty']]]],
  [
    ['Blood pressure', 'Verenpaine'],
    [
      ['NUMBER', ['Upper', 'Yläpaine'], bounds(60, 250, 'mmHg')],
      ['NUMBER', ['Lower', 'Alapaine'], bounds(30, 150, 'mmHg')],
    ],
  ],
  [['Blood sugar', 'Verensokeri'], [['NUMBER', ['Blood sugar', 'Verensokeri'], bounds(1, 35, 'mmol/l', 1)]]],
  [['Medication', 'Lääkkeet'], [['MEDICINELIST', ['Medicines', 'Lääkkeet']]]],
  [
    ['Mood', 'Mieliala'],
    [
      [
        'LIST',
        ['Mood', 'Mieliala'],
        { options: ['Cheerful,Calm,Tired,Anxious,Low', 'Iloinen,Rauhallinen,Väsynyt,Levoton,Alakuloinen'] },
      ],
      ['TEXTFIELD', ['Notes', 'Huomioita']],
    ],
  ],
  [
    ['Wound care', 'Haavanhoito'],
    [
      ['CHECKBOX', ['Dressing changed', 'Sidos vaihdettu']],
      ['TEXTFIELD', ['Condition of the wound', 'Haavan tila']],
      ['IMAGE', ['Photograph', 'Valokuva']],
    ],
  ],
  [['Service agreement', 'Palvelusopimus'], [['SIGNATURE', ['Signature', 'Allekirjoitus']]]],
  [
    ['Report to the health centre', 'Ilmoitus terveysasemalle'],
    [
      ['EMAIL', ['Message', 'Viesti']],
      ['STATUS', ['Delivery', 'Lähetys']],
    ],
  ],
  [
    ['Shopping', 'Kauppa-asiat'],
    [
      [
        'LIST',
        ['Shop', 'Kauppa'],
        {
          options: ['Corner shop,Supermarket,Pharmacy', 'Lähikauppa,Supermarket,Apteekki'],
          defaultValue: 'rememberMe',
        },
      ],
      ['NUMBER', ['Total', 'Summa'], bounds(0, 1000, '€', 2)],
      ['TEXTFIELD', ['Bought', 'Ostokset']],
    ],
  ],
  [['Weight', 'Paino'], [['NUMBER', ['Weight', 'Paino'], bounds(25, 250, 'kg', 1)]]],
  [
    ['Daily remarks', 'Päivän huomiot'],
    [
      ['CHECKBOX', ['All is well', 'Kaikki hyvin']],
      ['TEXTFIELD', ['Remarks', 'Huomiot']],
    ],
  ],
  [
    ['Service event', 'Palvelutapahtuma'],
    [
      [
        'LIST',
        ['Function', 'Toiminto'],
        { options: ['service functions', 'palvelutoiminnot'], defaultValue: 'inResources' },
      ],
      ['LIST', ['Area', 'Alue'], { options: ['Day,Evening', 'Päivä,Ilta'] }],
      ['LIST', ['Event', 'Tapahtuma'], { defaultValue: `inClientCustomData=${serviceEventsKey}` }],
    ],
  ],
  [['Cleaning', 'Siivous'], [['CHECKBOX', ['Done', 'Tehty']]]],
  [['Escort', 'Saattajapalvelu'], []],
]

type InLanguage = (english: string, finnish: string) => string

function demoServices({ store, pictures }: Backend, inLanguage: InLanguage) {
  const table = serviceTable(store)
  for (const [index, [[nameEN, nameFI], elements]] of services.entries()) {
    const serviceElements = elements.map(([uiType, [uiLabelEN, uiLabelFI], given], elementPriority) => {
      const { options, ...more } = given ?? {}
      return {
        id: store.nextId('serviceElement'),
        uiLabelFI,
        uiLabelEN,
        uiType,
        minValue: options ? inLanguage(...options) : null,
        maxValue: null,
        defaultValue: null,
        unit: null,
        decimalAmount: 0,
        elementPriority,
        ...more,
      }
    })
    const [first, second, third] = serviceElements
    // The events depend on the function and area chosen beside them.
    if (third?.uiType === 'LIST')
      third.defaultValue += `,functionElemId=${first!.id},areaElemId=${second!.id}`
    const { id } = table.insert({ category: 'GENERAL', nameFI, nameEN, hasImage: true, serviceElements })
    pictures.setOf('service', id, servicePictures[index]!)
  }
}

const weekdays: DayColumn[] = [
  'isMonday',
  'isTuesday',
  'isWednesday',
  'isThursday',
  'isFriday',
  'isSaturday',
  'isSunday',
]

function demoVisitTypes({ store }: Backend, inLanguage: InLanguage) {
  const table = visitTypeTable(store)
  const add = (nameEN: string, nameFI: string, roundingMethod: number, removed = false) =>
    table.insert({
      identifier: `V${table.count + 1}`,
      integrationInfo: { PSOPOsatunnus: null },
      nameFI,
      nameEN,
      vat: 0,
      roundingMethod,
      splitTimeGroups: false,
      removed,
      prices: [],
      timeTypes: [],
    })

  const cell = (visitTypeId: number, day: DayColumn, hour: number, priceId: number): VisitTimeTypeRecord => {
    const days = Object.fromEntries([...weekdays, 'isHoliday'].map((name) => [name, name === day]))
    return {
      ...(days as Record<DayColumn, boolean>),
      id: store.nextId('timeType'),
      visitTypeId,
      hour: `${hour < 0 ? '-' : ''}${String(Math.abs(hour)).padStart(2, '0')}:00:00`,
      priceId,
    }
  }
  const hours = (first: number, count: number) => Array.from({ length: count }, (_, place) => first + place)

  /** What an hour costs by day, in the evening and at night, at weekends and on holidays. */
  function setPrices(
    type: ReturnType<typeof add>,
    ...amounts: [day: number, night: number, weekend: number]
  ) {
    const price = (name: string, amount: number, color: string) => {
      return { id: store.nextId('price'), productId: type.id, name, price: amount, color }
    }
    const prices = [
      price(inLanguage('Day', 'Päivä'), amounts[0], '#2e8b57'),
      price(inLanguage('Evening and night', 'Ilta ja yö'), amounts[1], '#0a7fa0'),
      price(inLanguage('Weekend and holiday', 'Viikonloppu ja pyhä'), amounts[2], '#d9534f'),
    ]
    const [day, night, weekend] = prices.map(({ id }) => id) as [number, number, number]
    const timeTypes = [
      ...weekdays.flatMap((name, place) =>
        hours(0, 24).map((hour) =>
          cell(type.id, name, hour, place > 4 ? weekend : hour >= 8 && hour < 18 ? day : night),
        ),
      ),
      // From 18:00 on the day before until 06:00 on the day after.
      ...hours(-6, 36).map((hour) => cell(type.id, 'isHoliday', hour, weekend)),
    ]
    table.update({ ...type, prices, timeTypes })
  }

  setPrices(add('Personal care', 'Hoiva', 15), 32, 41, 55)
  setPrices(add('Home nursing', 'Kotisairaanhoito', 5), 48, 58, 74)
  setPrices(add('Domestic help', 'Kotiapu', 30), 26, 33, 42)
  add('Meal delivery', 'Ateriakuljetus', 1, true)
}

/** The lists from which people choose, the same in both organisations except for the language. */
export function demoCatalogues(backend: Backend) {
  const { store, settings, now } = backend
  const organisation = settings.demoOrg
  const inLanguage = (english: string, finnish: string) => (organisation === 'fi' ? finnish : english)
  demoServices(backend, inLanguage)
  demoVisitTypes(backend, inLanguage)

  for (const [english, finnish] of [
    ['First aid', 'Ensiapu'],
    ['Medication management', 'Lääkelupa'],
    ['Manual handling', 'Ergonomia'],
    ['Food hygiene', 'Hygieniapassi'],
    ['Driving licence', 'Ajokortti'],
    ['Fire safety 2012', 'Paloturvallisuus 2012'],
  ] as const) {
    const name = inLanguage(english, finnish)
    certificationTable(store).insert({ name, isDeleted: english.startsWith('Fire') })
  }

  const place = (nameEN: string, nameFI: string, street: number, number: number) => ({
    ...demoAddress(organisation, street, number),
    nameEN,
    nameFI,
  })
  visitPlaceTable(store).insert(place('Day centre', 'Päiväkeskus', 4, 2))
  visitPlaceTable(store).insert(place('Health centre', 'Terveysasema', 2, 10))
  dayStartPlaceTable(store).insert(place('Office', 'Toimisto', 0, 1))
  dayStartPlaceTable(store).insert(place('South store', 'Eteläinen varasto', 7, 4))

  const began = now() - settings.demoDays * TIME_DAY
  addStartingLists(store, whereaboutsOf(settings).country, began)
  const created = new Date(began).toISOString()
  reasonCodeTable(store).insert({
    code: 'DRP',
    description: inLanguage('Dropped', 'Putosi'),
    createdAt: created,
    updatedAt: created,
    deletedAt: created,
    tenantId: 1,
  })
}
