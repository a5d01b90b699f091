import { afterEach, expect, test } from 'vitest'
import { setClock } from '../../src/common/clock'
import { visitsOfTwo } from './twoPhones.fixture'

/** `SIMULATION_STEPS=20000` makes the run longer, `SIMULATION_SEED=12` simulates other visits. */
const steps = Number(process.env.SIMULATION_STEPS ?? 600)
const seed = Number(process.env.SIMULATION_SEED ?? 1)

afterEach(() => setClock())

test(
  'everything that two carers record on a visit is kept, once and under the right name',
  { timeout: 60_000 + steps * 20 },
  async () => {
    for await (const wrong of visitsOfTwo(seed, steps)) expect(wrong).toEqual([])
  },
)
