import { afterEach, expect, it } from 'vitest'
import { openOffice } from '../office.fixture'
import { MedicineCollection } from './Medicine'

const homeZone = process.env.TZ
afterEach(() => void (process.env.TZ = homeZone))

it.each(['America/New_York', 'Pacific/Auckland'])(
  'a medicine keeps its first and last day when it is saved in %s',
  async (zone) => {
    const office = await openOffice('manager')
    process.env.TZ = zone
    const sent: Record<string, unknown>[] = []
    office.network = ({ method, body }, go) => {
      if (method === 'PUT') sent.push(JSON.parse(body!) as Record<string, unknown>)
      return go()
    }
    const medicine = (await new MedicineCollection({ clientId: 1 }).fetch()).find(
      (one) => one.getEnded() !== null,
    )!
    const days = [medicine.getStarted(), medicine.getEnded()]
    await medicine.save({ additionalInfo: 'With food' }, { wait: true })
    await medicine.save({ ended: null }, { wait: true })
    const [started, ended] = days.map((day) => new Date(day!).toISOString().slice(0, 10))
    expect(sent).toMatchObject([
      { started, ended },
      { started, ended: null },
    ])
    const [stored] = (await new MedicineCollection({ clientId: 1 }).fetch()).filter(
      ({ id }) => id === medicine.id,
    )
    expect([stored!.getStarted(), stored!.getEnded()]).toEqual([days[0], null])
  },
)
