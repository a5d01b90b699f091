import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vent } from '../../common/events'
import { setLanguage } from '../../common/texts'
import { vl } from '../../common/vl'
import type { SpeechFacility } from '../../platform/speech'
import { addPhrase, speechRecognition } from './speechRecognition'

test.each([
  ['', 'slept well', 'Slept well.'],
  ['Ate well.', 'slept well.', 'Ate well.\nSlept well.'],
  ['  ', 'slept well', '  Slept well.'],
  ['Ate well.', 'in pain?', 'Ate well.\nIn pain?.'],
  ['Ate well.', '', 'Ate well.'],
])('"%s" followed by the dictated "%s"', (text, phrase, whole) => {
  expect(addPhrase(text, phrase)).toBe(whole)
})

/** A phone that somebody is speaking to: it returns what was said when it is stopped. */
class Phone implements SpeechFacility {
  readonly hasOwnScreen = false
  readonly languages: string[] = []
  mayListen = true
  requests = 0
  #answer: ((phrases: string[]) => void) | null = null
  #said = ''

  hasPermission = async () => this.mayListen
  requestPermission = async () => {
    this.requests++
  }
  say = (words: string) => (this.#said = words)

  listen(language: string) {
    if (this.#answer) throw new Error('It listens already')
    this.languages.push(language)
    return new Promise<string[]>((resolve) => (this.#answer = resolve))
  }

  async stop() {
    this.#answer?.([this.#said])
    this.#answer = null
  }
}

let phone: Phone
let lock: string[]

beforeEach(() => {
  vi.useFakeTimers()
  phone = new Phone()
  lock = []
  vi.stubGlobal('window', { velmoraShell: { speech: phone } })
  Object.assign(vl, { phoneApp: true })
  vent.on('login:overrideLockScreen', () => lock.push('held off'))
  vent.on('login:removeOverrideLockScreen', () => lock.push('free'))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vent.clear()
  setLanguage('en-US')
  Object.assign(vl, { phoneApp: false })
})

const settle = () => vi.advanceTimersByTimeAsync(0)

test('a second field waits until the first has received its dictation', async () => {
  const first = speechRecognition.startRecognition()
  await settle()
  phone.say('for the first')
  await speechRecognition.whenFree()
  expect(await first).toEqual(['for the first'])
  const second = speechRecognition.startRecognition()
  phone.say('for the second')
  await speechRecognition.finishRecognition()
  expect(await second).toEqual(['for the second'])
})

test('the phone does not lock until two seconds after the dictation', async () => {
  setLanguage('fi-FI')
  const said = speechRecognition.startRecognition()
  await settle()
  await speechRecognition.finishRecognition()
  await said
  await vi.advanceTimersByTimeAsync(1999)
  expect(lock).toEqual(['held off'])
  await vi.advanceTimersByTimeAsync(1)
  expect(lock).toEqual(['held off', 'free'])
  expect(phone.languages).toEqual(['fi_FI'])
})

test('the phone asks for a missing permission, and the office has no microphone', async () => {
  phone.mayListen = false
  expect(await speechRecognition.hasPermission()).toBe(false)
  expect(phone.requests).toBe(1)
  Object.assign(vl, { phoneApp: false })
  expect(speechRecognition.facility).toBeNull()
})
