import { TIME_DAY } from '../../src/common/constants'
import { checkCharacterOf } from '../../src/common/validators'
import type { ContactRecord } from '../../src/model/client/ClientRecord'
import type { CarerCertificationRecord, TravelMethod } from '../../src/model/user/UserRecord'
import type { Backend } from '../backend'
import { emptyUser, type Account, type StoredCarer, type StoredPerson } from '../people'
import { certificationTable, dayStartPlaceTable, teamTable } from '../catalogueTables'
import { emptyCarer } from '../resources/userFields'
import type { Role } from '../roles'
import { secretDigest } from '../secret'
import { instantOf, localTime } from '../zone'
import { certificationIds } from './catalogues'
import { portrait } from './png'
import { demoAddress } from './towns'

export const teamIds = { north: 1, south: 2, night: 3 }

/** The id of `carer1` to `carer12`. */
export const carerId = (number: number) => 20 + number

type Name = [firstname: string, lastname: string]

const office: [id: number, username: string, role: Role, irish: Name, finnish: Name][] = [
  [1, 'super', 'ROLE_SUPERADMIN', ['Niamh', 'Knockeven'], ['Helmi', 'Hallaniitty']],
  [2, 'admin', 'ROLE_ADMIN', ['Cathal', 'Drumsillagh'], ['Urho', 'Koivukallas']],
  [3, 'manager', 'ROLE_MANAGER', ['Gráinne', 'Ballindrum'], ['Tuulikki', 'Pihlajakorpi']],
  [4, 'manager.south', 'ROLE_MANAGER', ['Oisín', 'Carrowbane'], ['Ilmari', 'Kaislaranta']],
  [5, 'coordinator', 'ROLE_CLIENT_COORDINATOR', ['Aoife', 'Lisnashee'], ['Saimi', 'Vuokkoniemi']],
  [6, 'enquiry', 'ROLE_ENQUIRYADMIN', ['Muireann', 'Clonfadda'], ['Rauha', 'Tuomisalmi']],
  [7, 'system', 'ROLE_SYSTEM_ADMIN', ['Lorcan', 'Drumvarra'], ['Taisto', 'Rautavaara']],
  [8, 'contact', 'ROLE_CONTACT', ['Róisín', 'Ballyvara'], ['Päivi', 'Suonkallio']],
  [9, 'contact.none', 'ROLE_CONTACT', ['Conor', 'Tullyglass'], ['Jorma', 'Lehtosuo']],
  [10, 'expired', 'ROLE_MANAGER', ['Nollaig', 'Ardvanagh'], ['Vieno', 'Halmekoski']],
]

interface DemoCarer {
  irish: Name
  finnish: Name
  gender: 'MALE' | 'FEMALE'
  born: string
  travelMethod: TravelMethod
  teams: number[]
}

const { north, south, night } = teamIds
const carer = (
  irish: Name,
  finnish: Name,
  gender: DemoCarer['gender'],
  born: string,
  travelMethod: TravelMethod,
  ...teams: number[]
): DemoCarer => ({ irish, finnish, gender, born, travelMethod, teams })

const carers: DemoCarer[] = [
  carer(['Maeve', 'Carrickvane'], ['Aino', 'Koivukumpu'], 'FEMALE', '1988-04-12', 'CAR', north),
  carer(['Declan', 'Rathmorrow'], ['Onni', 'Suopelto'], 'MALE', '1979-11-03', 'CAR', north),
  carer(['Sorcha', 'Glenfadda'], ['Eeva', 'Hallaranta'], 'FEMALE', '1993-07-21', 'BICYCLE', north),
  carer(['Ciarán', 'Killavorna'], ['Veikko', 'Kanervamaa'], 'MALE', '1985-01-30', 'CAR', north),
  carer(['Deirdre', 'Lisnamora'], ['Lyyli', 'Purolahti'], 'FEMALE', '1971-09-09', 'WALKING', north),
  carer(['Fergal', 'Ardcloona'], ['Tauno', 'Kivisuo'], 'MALE', '1990-12-18', 'CAR', north, south),
  carer(['Siobhán', 'Tullyveen'], ['Anja', 'Niittyranta'], 'FEMALE', '1982-03-05', 'UNSPECIFIED', south),
  carer(['Eoin', 'Ballycraggan'], ['Pentti', 'Honkamaa'], 'MALE', '1996-06-14', 'BICYCLE', south),
  carer(['Clodagh', 'Rossmullin'], ['Irja', 'Vesikallio'], 'FEMALE', '1968-10-27', 'CAR', south),
  carer(['Donal', 'Inishvarra'], ['Kauko', 'Järvelehto'], 'MALE', '1987-08-08', 'CAR', south, night),
  carer(['Bronagh', 'Cloonferris'], ['Raili', 'Syyskoski'], 'FEMALE', '1975-02-16', 'CAR', night),
  carer(['Tadhg', 'Glasmoyle'], ['Esko', 'Talvikangas'], 'MALE', '1991-05-29', 'WALKING', night),
]

/** A Finnish identity code with a number that no real person has (900 and above). */
export function finnishIdentityCode(born: string, number: number) {
  const [year, month, day] = born.split('-') as [string, string, string]
  const digits = `${day}${month}${year.slice(2)}${900 + (number % 100)}`
  const century = year < '2000' ? '-' : 'A'
  return `${digits.slice(0, 6)}${century}${digits.slice(6)}${checkCharacterOf(digits)}`
}

/** Phone numbers that are reserved for fiction or not in use. */
export const demoPhone = (organisation: 'ie' | 'fi', number: number) =>
  `${organisation === 'fi' ? '+3584000' : '+3532091'}${String(number).padStart(5, '0')}`

/** Everybody who can sign in, and the teams. */
export function demoPeople(backend: Backend) {
  const { people, settings, store, teamMembers, pictures, organisation, now } = backend
  const { demoOrg, demoPassword, demoPin } = settings
  const finnish = demoOrg === 'fi'
  const password = secretDigest(demoPassword)
  const pin = secretDigest(demoPin)
  const { zone } = organisation
  const today = localTime(now(), zone).day
  const noonOf = (date: string) =>
    instantOf({ day: Date.parse(`${date}T00:00:00Z`) / TIME_DAY, time: 43_200_000 }, zone)
  const midnight = (day: number) => instantOf({ day, time: 0 }, zone)

  for (const [teamName, uicolor] of [
    [finnish ? 'Pohjoinen' : 'North', 0x2e8b57],
    [finnish ? 'Eteläinen' : 'South', 0x0a7fa0],
    [finnish ? 'Yö' : 'Night', 0xd9534f],
  ] as const) {
    teamTable(store).insert({ teamName, description: '', uicolor })
  }

  const user = (id: number, username: string, [firstnames, lastname]: Name) => ({
    ...emptyUser(),
    username,
    firstnames,
    lastname,
    phonenumbers: { phoneMobile: demoPhone(demoOrg, id), phoneHome: '', phoneWork: '' },
    email: `${username}@example.org`,
  })
  const add = (id: number, role: Role, person: StoredPerson, more: Partial<Account> = {}) =>
    people.save({ id, role, username: person.username, secret: password, expired: false, person, ...more })

  for (const [id, username, role, irishName, finnishName] of office) {
    const person = user(id, username, finnish ? finnishName : irishName)
    if (username === 'admin' || username === 'enquiry') person.email = ''
    if (username === 'enquiry') person.phonenumbers.phoneMobile = ''
    if (username === 'manager.south') person.allowedTeams = [south, night]
    if (role === 'ROLE_CONTACT') {
      const { id: _, ...address } = demoAddress(demoOrg, 5, id)
      const clients = username === 'contact' ? [1, 2] : []
      const contact: ContactRecord = { ...person, ...address, type: 'RELATIVE', clientId: clients[0] ?? 0 }
      add(id, role, contact, { clients })
    } else if (username === 'expired') {
      add(id, role, person, { secret: secretDigest('Sampla-2024'), expired: true })
    } else add(id, role, person)
  }
  people.save({
    id: 11,
    role: 'ROLE_MANAGER',
    username: 'newcomer',
    secret: password,
    expired: false,
    person: null,
  })

  const certificationNames = certificationTable(store).all()
  const [officePlace, namedPlace] = dayStartPlaceTable(store).all()

  /** First aid, medicines and lifting for most. One of them expires soon, another has expired. */
  const certificationsOf = (number: number): CarerCertificationRecord[] =>
    [certificationIds.firstAid, certificationIds.medicines, certificationIds.lifting]
      .slice(0, number === 8 ? 1 : number === 12 ? 0 : 3)
      .map((id) => {
        const [firstAid, medicines] = [id === certificationIds.firstAid, id === certificationIds.medicines]
        const left =
          number === 5 && firstAid ? 10 : number === 6 && medicines ? -30 : 200 + 25 * number + 40 * id
        return {
          id: store.nextId('carerCertification'),
          date: midnight(today + left - 3 * 365),
          expires: midnight(today + left),
          notes: '',
          files: [],
          certification: { id, name: certificationNames.find((one) => one.id === id)!.name },
        }
      })

  for (const [
    place,
    { irish, finnish: finnishName, gender, born, travelMethod, teams },
  ] of carers.entries()) {
    const number = place + 1
    const id = carerId(number)
    const person: StoredCarer = {
      ...emptyCarer(),
      ...user(id, `carer${number}`, finnish ? finnishName : irish),
      personalID: finnish ? finnishIdentityCode(born, id) : '',
      homeAddress: demoAddress(demoOrg, place, 3 * number),
      startAddress: [null, officePlace!, namedPlace!][place % 3]!,
      serviceInformation: {
        monthlyWorkMinutes: (number % 4 ? 150 : 100) * 60,
        initialToilMinutes: 0,
        workStartDate: noonOf(`${2012 + place}-03-01`),
      },
      dateOfBirth: noonOf(born),
      icecontact: { ICEPhone: demoPhone(demoOrg, 500 + id), ICEContact: 'Sam', ICERelationship: '' },
      travelMethod,
      employeeId: String(1000 + id),
      gender,
      certifications: certificationsOf(number),
      custom1:
        number === 7
          ? {}
          : { car: { key: 'car', c1: `${number}-SA-${100 + id}`, c2: null, c3: null, t1: null } },
      hasImage: number <= 6,
    }
    if (number === 10) person.phonenumbers.phoneMobile = ''
    add(id, 'ROLE_CARER', person, { secret: pin })
    teamMembers.setTeams('carer', id, teams)
    if (person.hasImage) pictures.setOf('user', id, portrait(id))
  }

  const expired = user(33, 'carer.expired', finnish ? ['Sirkka', 'Lumilampi'] : ['Orla', 'Knockduff'])
  add(33, 'ROLE_CARER', { ...emptyCarer(), ...expired }, { secret: secretDigest('4862'), expired: true })
  const archived = user(34, 'carer.archived', finnish ? ['Martti', 'Routavuori'] : ['Malachy', 'Dunsheskin'])
  add(34, 'ROLE_CARER', { ...emptyCarer(), ...archived, enabled: false }, { secret: pin })
}
