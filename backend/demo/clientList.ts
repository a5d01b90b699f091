import { teamIds } from './people'

type Name = [firstnames: string, lastname: string]

/** A repeating visit: clock time, minutes and services. */
export interface DemoSeries {
  at: string
  minutes: number
  services: number[]
  /** "days: 1" if not given. */
  frequency?: string
  /** By how many minutes the start may move. */
  flexible?: number
  carers?: number
  certifications?: number[]
  begins?: 'next Monday'
  /** Days from today to the last day. */
  ends?: number
  sleepIn?: true
}

export interface DemoClient {
  irish: Name
  finnish: Name
  gender: 'MALE' | 'FEMALE'
  /** "yyyy-mm-dd", or null if unknown. */
  born: string | null
  team: number
  series: DemoSeries[]
}

const { north, south, night } = teamIds

const series = (
  at: string,
  minutes: number,
  services: number[],
  more: Partial<DemoSeries> = {},
): DemoSeries => ({
  at,
  minutes,
  services,
  ...more,
})

const client = (
  irish: Name,
  finnish: Name,
  gender: DemoClient['gender'],
  born: string | null,
  team: number,
  ...plan: DemoSeries[]
): DemoClient => ({ irish, finnish, gender, born, team, series: plan })

/** The clients by id, beginning with 1, each with their repeating visits. */
export const demoClients: DemoClient[] = [
  client(
    ['Kathleen', 'Ballyvara'],
    ['Kerttu', 'Suonkallio'],
    'FEMALE',
    '1938-01-01',
    north,
    series('08:00', 45, [1, 2, 4, 5], { certifications: [2] }),
    series('10:15', 30, [10, 9], { frequency: 'weekdays: 1' }),
    series('12:30', 30, [4, 5]),
    series('18:00', 30, [4], { flexible: 30 }),
    series('21:00', 20, [4]),
  ),
  client(
    ['Eamon', 'Ballyvara'],
    ['Toivo', 'Suonkallio'],
    'MALE',
    '1935-08-19',
    north,
    series('09:00', 45, [1, 4], { carers: 2, certifications: [3] }),
  ),
  client(['Bríd', "O'Lisnagry"], ['Impi', 'Äyräspuro'], 'FEMALE', '1947-05-02', north),
  client(
    ['Fintan', 'Derrymore'],
    ['Arvo', 'Heinäsaari'],
    'MALE',
    '1941-03-23',
    north,
    series('07:45', 30, [1, 4], { ends: 14 }),
    series('13:15', 30, [5], { ends: 14 }),
    series('17:45', 30, [4], { ends: 14 }),
  ),
  client(
    ['Una', 'Carrowkeel'],
    ['Lempi', 'Kanervasuo'],
    'FEMALE',
    '1933-12-12',
    south,
    series('10:00', 45, [1, 5], { ends: -30 }),
  ),
  client(
    ['Colm', 'Tobernalt'],
    ['Reino', 'Tammisola'],
    'MALE',
    '1950-06-06',
    north,
    series('07:30', 30, [3, 4], { certifications: [2] }),
    series('11:45', 20, [3, 4], { certifications: [2] }),
    series('16:30', 20, [3, 4], { certifications: [2] }),
    series('20:45', 20, [3, 4], { certifications: [2] }),
  ),
  client(
    ['Nuala', 'Glenbower'],
    ['Hilja', 'Vaahteramäki'],
    'FEMALE',
    '1944-10-30',
    south,
    series('09:15', 30, [1, 4], { begins: 'next Monday' }),
    series('18:30', 30, [4], { begins: 'next Monday' }),
  ),
  client(
    ['Pádraig', 'Inishcorra'],
    ['Eino', 'Kuusiluoto'],
    'MALE',
    '1939-07-14',
    north,
    series('09:45', 45, [1, 4, 5], { flexible: 30 }),
    series('19:15', 30, [4]),
  ),
  client(
    ['Maura', 'Tullybrack'],
    ['Maija', 'Sammalpuro'],
    'FEMALE',
    '1940-02-29',
    north,
    series('07:15', 30, [1, 4]),
    series('12:00', 30, [5]),
    series('19:45', 30, [4]),
  ),
  client(
    ['Seán', 'Corradillon'],
    ['Veikko', 'Petäjäluoto'],
    'MALE',
    '1946-09-17',
    north,
    series('08:45', 30, [1, 4], { flexible: 60 }),
    series('14:30', 30, [6], { frequency: 'days: 3', certifications: [4] }),
    series('16:00', 30, [4, 5]),
  ),
  client(
    ['Eileen', 'Ardnagreen'],
    ['Helvi', 'Jäkäläharju'],
    'FEMALE',
    null,
    south,
    series('10:15', 45, [1, 2, 4]),
    series('18:45', 30, [4]),
  ),
  client(
    ['Michael', 'Dromineely'],
    ['Tauno', 'Mustikkakorpi'],
    'MALE',
    '1943-04-04',
    south,
    series('11:00', 30, [1, 4]),
    series('13:00', 90, [13], { frequency: 'weekdays: 4;weeks: 2' }),
    series('20:00', 30, [4]),
  ),
  client(
    ['Bridget', 'Knocklarney'],
    ['Elli', 'Pajukallio'],
    'FEMALE',
    '1936-11-21',
    north,
    series('08:15', 30, [1, 4]),
    series('12:45', 30, [5]),
    series('17:00', 30, [4]),
  ),
  client(
    ['Thomas', 'Knocklarney'],
    ['Pentti', 'Pajukallio'],
    'MALE',
    '1934-01-15',
    north,
    series('08:45', 30, [1, 4]),
    series('17:30', 30, [4]),
  ),
  client(
    ['Josephine', 'Lisdarragh'],
    ['Aune', 'Kaislapuro'],
    'FEMALE',
    '1942-08-08',
    south,
    series('07:00', 30, [1, 4]),
    series('11:30', 30, [6], { ends: 21, certifications: [4] }),
    series('16:15', 30, [4]),
    series('20:30', 30, [4]),
  ),
  client(
    ['Cornelius', 'Glasnavore'],
    ['Olavi', 'Tervaluoto'],
    'MALE',
    '1937-05-25',
    south,
    series('09:45', 30, [1, 2, 4]),
    series('13:30', 30, [5]),
    series('15:00', 45, [7, 10], { frequency: 'months: 1' }),
    series('19:00', 30, [4]),
  ),
  client(
    ['Teresa', 'Carrowmoyle'],
    ['Sylvi', 'Hillasuo'],
    'FEMALE',
    '1945-03-08',
    north,
    series('07:45', 30, [1, 4]),
    series('12:15', 30, [5]),
    series('18:15', 30, [4]),
  ),
  client(
    ['Dermot', 'Ballinclare'],
    ['Erkki', 'Katajakumpu'],
    'MALE',
    '1948-12-01',
    south,
    series('08:30', 30, [1, 4]),
    series('11:30', 45, [9, 5], { frequency: 'weekdays: 1,3,5' }),
    series('16:45', 30, [4]),
  ),
  client(
    ['Margaret', 'Inverbanna'],
    ['Rauha', 'Puolukkaharju'],
    'FEMALE',
    null,
    south,
    series('08:00', 45, [1, 4]),
    series('13:15', 30, [5]),
    series('20:15', 30, [4]),
  ),
  client(
    ['Liam', 'Rossabeg'],
    ['Martti', 'Lumpeenranta'],
    'MALE',
    '1949-07-29',
    south,
    series('09:15', 30, [1, 4]),
    series('15:00', 30, [5]),
    series('21:15', 20, [4]),
  ),
  client(
    ['Nora', 'Clonfidda'],
    ['Anni', 'Orvokkiniemi'],
    'FEMALE',
    '1932-06-18',
    night,
    series('22:15', 30, [4]),
    series('02:00', 20, [5]),
    series('06:00', 30, [1]),
  ),
  client(
    ['Gerald', 'Mullaghdoon'],
    ['Sulo', 'Karhunkivi'],
    'MALE',
    '1938-09-03',
    night,
    series('23:00', 30, [5]),
    series('05:15', 30, [1]),
  ),
  client(
    ['Philomena', 'Derrycloon'],
    ['Meeri', 'Varpuvaara'],
    'FEMALE',
    '1940-10-10',
    night,
    series('23:45', 30, [4]),
    series('03:00', 20, [5]),
  ),
  client(
    ['Brendan', 'Aughnashee'],
    ['Onni', 'Honkakuru'],
    'MALE',
    '1951-02-20',
    night,
    series('22:00', 540, [11], { sleepIn: true }),
  ),
]
