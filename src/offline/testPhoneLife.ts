import assert from 'node:assert/strict'
import { vi } from 'vitest'
import { TestBackEnd, type Network } from './testBackEnd'
import { settle } from './testDevice'
import { startPhone, type TestPhone } from './testPhone'

const day = new Date(2027, 0, 4).getTime()
const carers = [7, 8]
const visitsOf = (carer: number) => [1, 2, 3].map((number) => carer * 10 + number)

/** The browser's locks: one holder over all tabs; a tab that dies lets go. */
class Locks {
  #queue: { tab: object; run: () => void }[] = []
  #holder: object | null = null

  request = <T>(tab: object, work: () => Promise<T>) =>
    new Promise<T>((resolve, reject) => {
      const run = () =>
        void work()
          .then(resolve, reject)
          .finally(() => this.#release(tab))
      this.#queue.push({ tab, run })
      this.#next()
    })

  forget(tab: object) {
    this.#queue = this.#queue.filter((waiting) => waiting.tab !== tab)
    this.#release(tab)
  }

  #release(tab: object) {
    if (this.#holder !== tab) return
    this.#holder = null
    this.#next()
  }

  #next() {
    const next = this.#holder ? undefined : this.#queue.shift()
    if (!next) return
    this.#holder = next.tab
    next.run()
  }
}

type Visit = InstanceType<TestPhone['MobileVisit']>

interface Tab {
  id: object
  phone: TestPhone
  /** The visit whose screen is open. */
  screen: Visit | null
}

/**
 * A phone in everyday hands, with several tabs, a network that lies, a clock that is set, and two carers: random steps,
 * the same ones for the same seed. It fails with what was lost.
 */
export class PhoneLife {
  readonly backEnd = new TestBackEnd()
  readonly locks = new Locks()
  readonly #log: string[] = []
  tabs: Tab[] = []
  carer = 7
  device: string | undefined
  time = day + 8 * 3_600_000
  #random: number
  #count = 0
  /** By visit: what the carer typed, with when; and what must never be lost, as it was told to be saved. */
  readonly typed = new Map<number, { text: number; at: number }[]>()
  readonly saved = new Map<number, { text: number; status: string }>()

  constructor(seed: number) {
    this.#random = seed + 1
    for (const carer of carers)
      for (const id of visitsOf(carer))
        this.backEnd.plan(id, { nurse_id: carer, plannedStartTime: day + id * 600_000 })
  }

  random(below: number) {
    this.#random = (this.#random * 48_271) % 2_147_483_647
    return this.#random % below
  }

  pick<T>(list: readonly T[]) {
    return list[this.random(list.length)]!
  }

  get tab() {
    return this.tabs.at(-1)!
  }

  async openTab() {
    const id = {}
    vi.doMock('../platform/locks', () => ({
      withLock: <T>(_name: string, work: () => Promise<T>) => this.locks.request(id, work),
    }))
    const phone = await startPhone(this.backEnd, { device: this.device, time: this.time, userId: this.carer })
    this.device = phone.device
    this.tabs.push({ id, phone, screen: null })
    await settle()
  }

  async pass(ms: number) {
    for (const { phone } of this.tabs) await phone.clock.pass(ms)
    this.time += ms
  }

  async leaveScreen() {
    this.tab.screen = null
    this.tab.phone.vent.fire('global:blur')
    await settle()
  }

  async visit(): Promise<Visit | null> {
    const { tab } = this
    if (tab.screen && this.random(3)) return tab.screen
    try {
      const id = this.pick(visitsOf(this.carer))
      tab.screen = await new tab.phone.VisitFactory().createAndFetchSingleVisitModel(id)
    } catch {
      tab.screen = null
    }
    if (tab.screen) this.#checkShown(tab.screen)
    return tab.screen
  }

  #owed(id: number) {
    return Math.max(this.saved.get(id)?.text ?? 0, this.typed.get(id)?.at(-1)?.text ?? 0)
  }

  #checkShown(visit: Visit) {
    const owed = this.#owed(visit.id!)
    assert(Number(visit.get('notes')) >= owed, `Visit ${visit.id} is shown with older notes than ${owed}`)
  }

  readonly acts: Record<string, [weight: number, act: () => Promise<unknown>]> = {
    type: [30, async () => this.#type(await this.visit())],
    save: [15, async () => this.#save(await this.visit())],
    end: [8, async () => this.#save(await this.visit(), 'OK')],
    wait: [25, () => this.pass(this.pick([100, 1000, 4000, 31_000, 95_000]))],
    network: [
      12,
      () => this.#setNetwork(this.pick(['on', 'on', 'off', 'lost answers', 'proxy page', 'refused'])),
    ],
    day: [6, async () => this.#openDay()],
    office: [
      6,
      async () => this.backEnd.plan(this.pick([71, 72, 81]), { description: `plan ${++this.#count}` }),
    ],
    kill: [4, () => this.#kill()],
    killInSave: [4, () => this.#killInSave()],
    otherTab: [4, () => this.#switchTab()],
    otherCarer: [3, () => this.#changeCarer()],
    clockBack: [1, async () => this.tabs.forEach(({ phone }) => (phone.clock.offset -= this.random(1e7)))],
    fullDevice: [2, () => this.#fillDevice()],
  }

  async step() {
    const all = Object.entries(this.acts)
    let place = this.random(all.reduce((sum, [, [weight]]) => sum + weight, 0))
    const [name, [, act]] = all.find(([, [weight]]) => (place -= weight) < 0)!
    this.#log.push(name)
    let timer: NodeJS.Timeout | undefined
    const isStuck = new Promise((_, reject) => {
      timer = globalThis.setTimeout(reject, 10_000, new Error(`"${name}" comes to no end`))
    })
    await Promise.race([act(), isStuck]).finally(() => clearTimeout(timer))
  }

  async #type(visit: Visit | null) {
    if (!visit) return
    const text = ++this.#count
    const isDone = ['OK', 'RESTARTED'].includes(visit.get('status'))
    visit.set({ status: isDone ? 'RESTARTED' : 'STARTED', notes: String(text) })
    this.typed.set(visit.id!, [...(this.typed.get(visit.id!) ?? []), { text, at: this.time }])
    this.#log.push(`  ${visit.id}: ${text}`)
  }

  async #save(visit: Visit | null, status?: 'OK') {
    if (!visit) return
    await this.#type(visit)
    if (status) visit.set({ status })
    const state = { text: Number(visit.get('notes')), status: visit.get('status') }
    await new this.tab.phone.VisitFactory().save(visit)
    this.saved.set(visit.id!, state)
    this.#log.push(`  ${visit.id}: saved ${state.text} ${state.status}`)
  }

  async #setNetwork(network: Network) {
    this.backEnd.network = network
    this.#log.push(`  ${network}`)
    if (network !== 'on') return
    for (const { phone } of this.tabs) {
      phone.setSessionRefused(false)
      phone.vent.fire('login:onlineRestored')
    }
    await settle()
  }

  async #openDay() {
    const factory = new this.tab.phone.VisitFactory()
    const visits = factory.createNurseRangeCollection(this.carer, day, day + 24 * 3_600_000)
    await settle()
    await this.pass(2000 + this.random(40_000))
    factory.destroy()
    for (const { id } of visits)
      if (!visitsOf(this.carer).includes(id!)) throw new Error(`Visit ${id} is another carer's`)
  }

  /** What was typed in the last seconds may be lost with the app. */
  #forgetLastSeconds() {
    for (const [id, texts] of this.typed) {
      const kept = texts.filter(({ at }) => at < this.time - 5000)
      this.typed.set(id, kept)
    }
  }

  async #kill() {
    this.#forgetLastSeconds()
    this.backEnd.connection++
    for (const { id, phone } of this.tabs) {
      phone.kill()
      this.locks.forget(id)
    }
    this.tabs = []
    await this.openTab()
  }

  async #killInSave() {
    const visit = await this.visit()
    const saving = this.#save(visit).catch(() => undefined)
    for (let moment = this.random(30); moment > 0; moment--)
      await new Promise((resolve) => setImmediate(resolve))
    void saving
    await this.#kill()
  }

  async #switchTab() {
    await this.leaveScreen()
    if (this.tabs.length < 2) await this.openTab()
    else this.tabs.reverse()
  }

  async #changeCarer() {
    await this.leaveScreen()
    for (const { id, phone } of this.tabs.splice(0, this.tabs.length - 1)) {
      phone.kill()
      this.locks.forget(id)
    }
    const { phone } = this.tab
    phone.signIn(null)
    phone.vent.fire('logout')
    if (this.random(2)) await this.pass(1000)
    this.carer = this.carer === 7 ? 8 : 7
    this.#log.push(`  carer ${this.carer}`)
    phone.signIn(this.carer)
    phone.vent.fire('login')
    await settle()
  }

  async #fillDevice() {
    await this.leaveScreen()
    const { phone } = this.tab
    phone.setFull(true)
    const visit = await this.visit()
    const before = visit?.toJSON()
    // The carer is told that it was not saved, and the screen shows what was there before.
    if (visit && before) {
      await assert.rejects(new phone.VisitFactory().save(visit.set('notes', 'unsaved')), /No room/)
      visit.set(before)
    }
    phone.setFull(false)
    await this.leaveScreen()
  }

  async live(steps: number) {
    try {
      await this.openTab()
      for (let step = 0; step < steps; step++) await this.step()
      await this.end()
      this.check()
    } catch (error) {
      throw new Error(`${String(error)}\nThe last steps:\n${this.#log.slice(-60).join('\n')}`, {
        cause: error,
      })
    }
  }

  /** Everybody signs in once more with a good network, so that all that was on the phone is with the back end. */
  async end() {
    await this.#setNetwork('on')
    for (let turn = 0; turn < carers.length; turn++) {
      await this.pass(200_000)
      await this.#changeCarer()
    }
    await this.pass(200_000)
  }

  check() {
    for (const id of carers.flatMap(visitsOf)) {
      const there = this.backEnd.visits.get(id)!
      const saved = this.saved.get(id)
      const owed = this.#owed(id)
      assert(Number(there.notes) >= owed, `The back end has older notes of visit ${id} than ${owed}`)
      if (saved?.text === Number(there.notes))
        assert.equal(there.status, saved.status, `The back end has another status of visit ${id}`)
      const arrived = this.backEnd.saves.filter((save) => save.id === id).map(({ notes }) => Number(notes))
      const isInOrder = arrived.every((text, place) => !place || text >= arrived[place - 1]!)
      assert(isInOrder, `An older save of visit ${id} came after a newer one: ${arrived.join()}`)
    }
  }
}
