import { TIME_MINUTE } from '../../src/common/constants'
import type { NotificationType } from '../../src/model/notification/NotificationRecord'
import { accessLog } from '../resources/audit'
import { Files, type StoredFile } from '../resources/files'
import type { StoredVisit } from '../visits/Visit'
import { certificationIds } from './catalogues'
import { chance, type Demo, pick } from './Demo'
import { pdf } from './pdf'
import { carerId } from './people'
import { dressing } from './png'
import { remarks } from './values'

export function addAbsences(demo: Demo) {
  const { table } = demo.backend.absences
  const { say, today } = demo
  const add = (
    whose: { client: number } | { nurseId: number },
    description: string,
    startTime: number,
    endTime: number | null,
  ) => table.insert({ ...whose, description, startTime, endTime })
  const midnight = (day: number) => demo.at(day, '00:00')

  add({ nurseId: carerId(3) }, say('Holiday', 'Loma'), midnight(today - 6), midnight(today + 8))
  add({ nurseId: carerId(9) }, say('Sick', 'Sairaana'), demo.at(today, '06:00'), midnight(today + 1))
  add({ nurseId: carerId(5) }, say('Parental leave', 'Vanhempainvapaa'), midnight(today - 40), null)
  add({ client: 2 }, say('In hospital', 'Sairaalassa'), demo.at(today - 1, '07:00'), null)
  add(
    { client: 11 },
    say('With her son', 'Poikansa luona'),
    demo.at(today + 3, '09:00'),
    demo.at(today + 6, '18:00'),
  )
}

function addNotes(demo: Demo) {
  const { clients, people } = demo.backend
  const add = (client: number, writer: string, note: string, hoursAgo: number, isDismissed = false) => {
    const author = people.user(demo.account(writer).id)!
    const manager = people.user(demo.account('manager').id)!
    const createdAt = demo.ago(60 * hoursAgo)
    clients.notes.insert({
      clientId: client,
      note,
      createdAt,
      createdBy: author.id,
      createdFirstName: author.firstnames,
      createdLastName: author.lastname,
      dismissedBy: isDismissed ? manager.id : null,
      dismissedAt: isDismissed ? createdAt + 90 * TIME_MINUTE : null,
      dismissByFirstName: isDismissed ? manager.firstnames : null,
      dismissByLastName: isDismissed ? manager.lastname : null,
    })
  }
  const { say } = demo
  add(
    1,
    'carer1',
    say('New dosette boxes are in the hall cupboard.', 'Uudet dosetit ovat eteisen kaapissa.'),
    3,
  )
  add(1, 'carer2', say('The cat must not get out.', 'Kissa ei saa päästä ulos.'), 50)
  add(
    1,
    'manager',
    say('The physiotherapist is coming on Thursday at 10.', 'Fysioterapeutti tulee torstaina klo 10.'),
    74,
  )
  add(1, 'carer4', say('We are out of gloves.', 'Hanskat loppuivat.'), 120, true)
  add(6, 'carer2', say('New insulin pen, the old one is empty.', 'Uusi insuliinikynä, vanha on tyhjä.'), 26)
}

/** Client 1 has more than six pages of messages, others a few. */
function addDiary(demo: Demo) {
  const { diary } = demo.backend
  const authors = ['carer1', 'carer2', 'carer4', 'manager', 'contact'].map((name) => demo.account(name).id)
  const add = (
    client: number,
    place: number,
    minutesAgo: number,
    more: Partial<Parameters<typeof diary.table.insert>[0]> = {},
  ) =>
    diary.table.insert({
      value: demo.say(...pick(remarks, client, place)),
      timestamp: demo.ago(minutesAgo),
      client_id: client,
      targetUser_id: null,
      user_id: pick(client < 3 ? authors : authors.slice(0, 4), client, place, 1),
      type: pick(
        [...demo.say('Health,Mood,Family', 'Terveys,Mieliala,Omaiset').split(','), undefined],
        client,
        place,
        2,
      ),
      taggedClients: [],
      taggedUsers: [],
      ...more,
    })

  for (let place = 0; place < 62; place++) add(1, place, 70 + place * 1900)
  add(1, 62, 300, {
    type: 'application_sms',
    user_id: demo.account('manager').id,
    value: demo.say(
      'Maeve: the doctor is ringing Kathleen at 14:00.',
      'Aino: lääkäri soittaa Kertulle klo 14.',
    ),
  })
  const { lastname } = demo.backend.clients.table.get(1)!
  add(2, 0, 1500, {
    taggedClients: [1],
    value: demo.say(
      `Taken to hospital. Mrs ${lastname} knows.`,
      `Viety sairaalaan. Rouva ${lastname} tietää.`,
    ),
  })
  for (let client = 4; client <= 24; client++) {
    const count = Math.floor(chance(client, 77) * 13)
    for (let place = 0; place < count; place++) add(client, place, 200 + client * 7 + place * 2900)
  }
}

function addFiles(demo: Demo) {
  const { store } = demo.backend
  const files = new Files(store)
  const { say } = demo
  const medicine = demo.backend.clients.medicinesOf(1)[0]!.id
  const document = (title: string, ...lines: string[]): [string, Buffer] => [
    'application/pdf',
    pdf([title, ...lines]),
  ]
  const add = (name: string, more: Partial<StoredFile>, [type, bytes]: [string, Buffer], daysAgo: number) =>
    files.add(
      {
        name,
        creatorId: demo.account('manager').id,
        timestamp: demo.ago(daysAgo * 24 * 60),
        viewId: 'ClientViewService',
        medicineId: null,
        visibleForCarer: false,
        clientId: 1,
        nurseId: null,
        ...more,
      },
      type,
      bytes,
    )
  const plan = say('House plan', 'Pohjapiirros')
  add(
    `${plan}.pdf`,
    { visibleForCarer: true },
    document(plan, say('Main tap: under the sink', 'Pääsulku: tiskialtaan alla')),
    80,
  )
  add(
    say('Dressing.png', 'Sidos.png'),
    { viewId: 'ClientViewHealth', visibleForCarer: true },
    ['image/png', dressing()],
    12,
  )
  const agreement = say('Service agreement', 'Palvelusopimus')
  add(`${agreement}.pdf`, {}, document(agreement, say('Four visits a day', 'Neljä käyntiä päivässä')), 88)
  const list = say('Medicine list', 'Lääkelista')
  add(`${list}.pdf`, { viewId: 'ClientMedicines' }, document(list), 30)
  const prescription = say('Prescription', 'Resepti')
  add(`${prescription}.pdf`, { viewId: 'MedicineEditView', medicineId: medicine }, document(prescription), 29)
}

function addAccessLog(demo: Demo) {
  const { people, clients, teamMembers, store } = demo.backend
  const log = accessLog(store)
  const readers = ['manager', 'coordinator', 'carer1', 'carer2', 'carer4'].map(
    (name) => demo.account(name).id,
  )
  for (let place = 0; place < 40; place++) {
    const reader = people.user(pick(readers, place, 1))!
    const client = clients.table.get(1 + Math.floor(chance(place, 2) * 10))!
    const timestamp = demo.ago(30 + (39 - place) * 95)
    const isCarer = people.isCarer(reader.id)
    log.insert({
      operation: 'READ',
      usage: isCarer ? 'PATIENT_CARE' : 'ADMINISTRATIVE',
      category: pick(
        ['ALL', 'PATIENT_INFORMATION', 'CARE_PLAN_INFORMATION', 'MEDICATION_INFORMATION'] as const,
        place,
        3,
      ),
      timestamp,
      receivedAt: timestamp,
      client: { clientId: client.id, teamName: teamMembers.teamNamesOf('client', client.id) },
      user: { userId: reader.id!, username: reader.username },
    })
  }
}

export function addOfficeWork(demo: Demo) {
  const { people, outbox } = demo.backend
  addNotes(demo)
  addDiary(demo)
  addFiles(demo)
  addAccessLog(demo)
  const coordinator = people.user(demo.account('coordinator').id)!
  outbox.add(
    'Email',
    coordinator.email!,
    demo.say('Set a new password: /#rp/used-up-key', 'Vaihda salasana: /#rp/used-up-key'),
    demo.ago(26 * 60),
  )
  const carer = people.carer(carerId(1))!
  outbox.add(
    'SMS',
    carer.phonenumbers.phoneMobile,
    demo.say('The doctor is ringing Kathleen at 14:00.', 'Lääkäri soittaa Kertulle klo 14.'),
    demo.ago(300),
  )
}

/** Today's visits that the office is notified about. */
interface Notable {
  lateOnes: StoredVisit[]
  told: StoredVisit
  notThere: StoredVisit
  wrongPlace: StoredVisit
}

/** Eighteen, with every type among them. Nobody has seen the five newest. */
export function raiseNotifications(demo: Demo, { lateOnes, told, notThere, wrongPlace }: Notable) {
  const { notifications, people, visits, now } = demo.backend
  const { say } = demo
  const about = ({ id, client_id, nurse_id, plannedStartTime, plannedEndTime, status }: StoredVisit) => ({
    relatesToClient: client_id,
    relatesToNurse: nurse_id,
    relatesToVisit: { id, plannedStartTime, plannedEndTime, status },
  })
  const position = { latitude: demo.backend.organisation.record.companyAddress.latitude, longitude: 0 }
  position.longitude = demo.backend.organisation.record.companyAddress.longitude
  const emergency = { nurse_id: carerId(8), ...position, timestamp: demo.ago(95) }
  const list: [NotificationType, minutesAgo: number, Parameters<typeof notifications.raise>[1]][] = [
    ['CERTIFICATION_EXPIRING', 2900, { relatesToNurse: carerId(5), note: String(certificationIds.firstAid) }],
    ['SERVICE_ENDING', 2890, { relatesToClient: 4 }],
    ['CAREPLAN_REVIEW_DUE', 1500, { relatesToClient: 6, note: String(demo.at(demo.today + 1, '00:00')) }],
    ['AUTOMATED_OPTIMIZATION_RUN', 1200, { note: String(demo.at(demo.today, '00:00')) }],
    [
      'EFFICA_NOTIFICATION',
      1100,
      {
        note: say('Laboratory', 'Laboratorio'),
        noteDesc: say('New results for two clients', 'Uusia tuloksia kahdelle asiakkaalle'),
      },
    ],
    ['BED_MONITOR_ALERT', 420, { relatesToClient: 21 }],
    [
      'ORVELA_NOTIFICATION',
      400,
      { relatesToClient: 1, noteDesc: say('No movement since 6:10', 'Ei liikettä klo 6.10 jälkeen') },
    ],
    ['ADD_NOTE', 180, { relatesToClient: 1, relatesToNurse: carerId(1) }],
    ['VISIT_MISSING_LOCATION', 130, about(told)],
    ['EMERGENCY_MESSAGE', 95, { relatesToNurse: carerId(8), noteDesc: JSON.stringify(emergency) }],
    ['VISIT_LATE', 93, about(lateOnes[1]!)],
    ['VISIT_NOTE', 90, about(told)],
    ['VISIT_NOTE', 70, about(notThere)],
    ['VISIT_LATE', 65, about(lateOnes[2]!)],
    ['VISIT_CHECK_IN_LOCATION_WRONG', 62, about(wrongPlace)],
    ['VISIT_CHECK_OUT_LOCATION_WRONG', 33, about(wrongPlace)],
    ['VISIT_WRONG_LOCATION', 32, about(wrongPlace)],
    ['VISIT_LATE', 25, about(lateOnes[0]!)],
  ]
  const office = people.accounts
    .where("role in ('ROLE_MANAGER', 'ROLE_ADMIN', 'ROLE_SUPERADMIN', 'ROLE_CLIENT_COORDINATOR')")
    .map(({ id }) => id)
  for (const [place, [type, minutesAgo, more]] of list.entries()) {
    const viewedBy = place < list.length - 5 ? office : []
    notifications.raise(type, { ...more, viewedBy, raisedAt: demo.ago(minutesAgo) })
  }
  // In the evening, the office has already dealt with visits that should have begun since the moment.
  for (const visit of visits.where('plannedStart > ? and plannedStart < ?', demo.around(-15), now())) {
    if (visit.status === 'NOT_STARTED') notifications.raise('VISIT_LATE', { ...about(visit), status: 'OK' })
  }
}
