import { TIME_MINUTE } from '../../src/common/constants'
import { emptyClient } from '../clients'
import { emptyUser } from '../people'
import { emptyCarer } from '../resources/userFields'
import { secretDigest } from '../secret'
import { emptyVisit, type Visit } from '../visits/Visit'
import { withCarers } from './Crew'
import type { Demo } from './Demo'
import { demoPhone, teamIds } from './people'
import { instructionFor } from './series'
import { demoAddress, towns } from './towns'

/** Clients from this id on only make the organisation bigger: they play no part in the demo. */
export const firstOfMany = 1000
const usualCarers = 14

const dayOfCarer = [
  '07:00',
  '07:35',
  '08:10',
  '08:50',
  '09:30',
  '10:10',
  '10:50',
  '11:30',
  '12:15',
  '12:55',
  '13:35',
  '14:15',
]
const services = [1, 4, 5, 10]
const firstnames = ['Alda', 'Berit', 'Corin', 'Dara', 'Elis', 'Fenna', 'Garo', 'Hale', 'Ilse', 'Joren']

/** Invented names, each of them used once. */
const nameOf = (number: number, streets: { name: string }[]) => ({
  firstnames: firstnames[number % firstnames.length]!,
  lastname: `${streets[number % streets.length]!.name.split(' ')[0]} ${number}`,
})

/** Adds carers up to the number in the settings, each with a full day of twelve visits. */
export function addMany(demo: Demo) {
  const { backend, today } = demo
  const { people, clients, teamMembers, workTime, visits, settings } = backend
  const { demoOrg, demoCarers, demoPin } = settings
  const { streets } = towns[demoOrg]
  const teams = Object.values(teamIds)
  const pin = secretDigest(demoPin)
  const midnight = demo.at(today, '00:00')

  for (let number = 1; number <= demoCarers - usualCarers; number++) {
    const username = `many${number}`
    const carer = people.accounts.insert({
      role: 'ROLE_CARER',
      username,
      secret: pin,
      expired: false,
      person: {
        ...emptyCarer(),
        ...emptyUser(),
        ...nameOf(number, streets),
        username,
        phonenumbers: { phoneMobile: demoPhone(demoOrg, 10_000 + number), phoneHome: '', phoneWork: '' },
      },
    }).id
    const team = teams[number % teams.length]!
    teamMembers.setTeams('carer', carer, [team])
    workTime.slots.insert({
      nurseId: carer,
      slotStartTime: demo.at(today - 7, '07:00'),
      slotEndTime: demo.at(today - 7, '15:00'),
      frequency: 'days: 1',
      seriesStartTime: demo.at(today - 7, '00:00'),
      seriesEndTime: null,
      rootId: null,
      revisionTimestamp: backend.now(),
      revisionUserId: null,
    })
    for (const [place, clock] of dayOfCarer.entries()) {
      const client = firstOfMany + 4 * number + (place % 4)
      if (place < 4) {
        clients.table.insert({
          ...emptyClient(),
          id: client,
          ...nameOf(client, streets),
          phone: demoPhone(demoOrg, 10_000 + client),
          clientAddress: { ...demoAddress(demoOrg, client, 1 + (client % 60)), accessToHome: '' },
        })
        teamMembers.setTeams('client', client, [team])
      }
      const service = services[place % services.length]!
      const slotStartTime = demo.at(today, clock)
      const visit: Visit = {
        ...emptyVisit({
          recurrenceId: 0,
          origSlotStart: slotStartTime,
          slotStartTime,
          slotEndTime: slotStartTime + 30 * TIME_MINUTE,
          duration: 30,
          preferredCarerId: null,
        }),
        client_id: client,
        services: [service],
        description: instructionFor(demo, [service]),
        revisionTimestamp: backend.now(),
      }
      const repetition = { frequency: 'days: 1', seriesStartTime: midnight, seriesEndTime: null }
      const recurrenceId = visits.newSeries(visit, repetition).id
      const planned = withCarers(visit, [carer], slotStartTime)
      visits.plant({ ...planned, recurrenceInfo: { ...planned.recurrenceInfo, recurrenceId } })
    }
  }
}
