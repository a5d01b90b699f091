import { riskAssessmentTable } from '../resources/riskAssessments'
import { riskTypeTable } from '../resources/riskTypes'
import { voucherTable } from '../resources/vouchers'
import type { Demo } from './Demo'

/** The organisation's kinds of risk, one of them deleted, and the assessments of five clients. */
export function addRisks(demo: Demo) {
  const { store } = demo.backend
  const { say, today } = demo
  const types = riskTypeTable(store)
  const [falling, skin, food, fire, medicines, , , smoking] = [
    say('Falls', 'Kaatuminen'),
    say('Pressure sores', 'Painehaavat'),
    say('Weight loss', 'Painon lasku'),
    say('Fire', 'Tulipalo'),
    say('Medicines', 'Lääkkeet'),
    say('Getting lost', 'Eksyminen'),
    say('Moving and handling', 'Nostot ja siirrot'),
    say('Smoking indoors', 'Tupakointi sisällä'),
  ].map((name, place) =>
    types.insert({ name, ...(place === 7 && { deletedAt: demo.at(today - 40, '10:00') }) }),
  )

  const day = (days: number) => new Date(demo.at(today + days, '00:00')).toISOString()
  const table = riskAssessmentTable(store)
  const add = (
    clientId: number,
    daysAgo: number,
    ...risks: [type: { id: number } | undefined, toOther: string, comment: string][]
  ) =>
    table.insert({
      clientId,
      createdBy: demo.account('coordinator').id,
      completed: day(-daysAgo),
      review: day(180 - daysAgo),
      risks: risks.map(([type, toOther, comment]) => ({
        _id: String(store.nextId('assessedRisk')),
        riskTypeId: String(type!.id),
        toOther,
        comment,
      })),
    })
  const hold = say('Could pull the carer over', 'Hoitaja voi horjahtaa mukana')
  add(
    1,
    60,
    [
      falling,
      hold,
      say('Walking frame within reach, rail on the stairs', 'Rollaattori käden ulottuvilla, portaissa kaide'),
    ],
    [medicines, '', say('Takes a blood thinner', 'Käyttää verenohennuslääkettä')],
    [
      smoking,
      say('Smoke in the hall', 'Savua eteisessä'),
      say('Stopped last winter', 'Lopetti viime talvena'),
    ],
  )
  add(
    2,
    20,
    [skin, '', say('Turn every two hours', 'Asennon vaihto kahden tunnin välein')],
    [falling, hold, ''],
  )
  add(6, 90, [medicines, '', say('Measure blood sugar first', 'Mittaa verensokeri ensin')])
  add(10, 45, [food, '', say('Weigh once a month', 'Punnitus kerran kuussa')])
  add(15, 130, [
    fire,
    say('Gas cooker', 'Kaasuliesi'),
    say('Check that it is off', 'Tarkista, että se on kiinni'),
  ])
}

/** Two vouchers of client 1, and three that can still be attached. */
export function addVouchers(demo: Demo) {
  if (!demo.isFinnish) return
  const table = voucherTable(demo.backend.store)
  for (const [place, service] of [
    'Kotihoito',
    'Tukipalvelut',
    'Kotihoito',
    'Omaishoidon vapaa',
    'Siivous',
  ].entries())
    table.insert({ number: `0512353241231${place + 1}`, service, clientId: place < 2 ? 1 : null })
}
