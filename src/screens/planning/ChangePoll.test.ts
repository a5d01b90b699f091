import { expect, it } from 'vitest'
import { delay } from '../../common/clock'
import { ChangePoll } from './ChangePoll'

it('catches up with the latest question, not with one that it has replaced', async () => {
  const answers: (() => void)[] = []
  const poll = new ChangePoll(() => new Promise((resolve) => answers.push(resolve)))
  poll.start({ atOnce: true })
  poll.start({ atOnce: true })
  answers[0]!()
  await delay(0)
  let isUpToDate = false
  const waiting = poll.catchUp().then(() => (isUpToDate = true))
  await delay(0)
  expect(isUpToDate).toBe(false)
  answers[1]!()
  await waiting
  poll.stop()
})
