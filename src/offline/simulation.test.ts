import { afterEach, expect, test, vi } from 'vitest'
import { PhoneLife } from './phoneLife.fixture'

/** `SIMULATION_STEPS=20000` makes the runs longer, `SIMULATION_SEED=12` takes other random steps. */
const steps = Number(process.env.SIMULATION_STEPS ?? 1000)
const seeds = process.env.SIMULATION_SEED ? [Number(process.env.SIMULATION_SEED)] : [1, 2]

afterEach(() => {
  vi.doUnmock('../platform/locks')
  vi.unstubAllGlobals()
})

test.each(seeds)(
  'nothing that carers record is lost, overwritten or credited to somebody else (seed %i)',
  async (seed) => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined)
    await expect(new PhoneLife(seed).live(steps)).resolves.toBeUndefined()
  },
  steps * 200,
)
