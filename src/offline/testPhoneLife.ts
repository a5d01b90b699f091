import assert from 'node:assert/strict'
import { vi } from 'vitest'
import { TestBackEnd, type Network } from './testBackEnd'
import { settle } from './testDevice'
import { startPhone, type TestPhone } from './testPhone'

const day = new Date(2027, 0, 4).getTime()
const home = 'http://home'
/** Who uses the phone: two carers of one organisation, and one of another where the same ids name other records. */
const people = [
  { root: home, carer: 7 },
  { root: home, carer: 8 },
  { root: 'http://other', carer: 7 },
]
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
  /** What the page does when it is left. */
  leaving: (() => void)[]
}

/** A back end, and what its carers have recorded there by visit. */
class Organisation {
  readonly backEnd: TestBackEnd
  /** What was typed, with when. */
  readonly typed = new Map<number, { text: number; at: number }[]>()
  /** What must never be lost, as it was told to be saved. */
  readonly saved = new Map<number, { text: number; status: string }>()

  constructor(root: string) {
    this.backEnd = new TestBackEnd(root)
    for (const { carer } of people.filter((person) => person.root === root))
      for (const id of visitsOf(carer))
        this.backEnd.plan(id, { nurse_id: carer, plannedStartTime: day + id * 600_000 })
  }
}

/**
 * A phone in everyday hands, with several tabs, a network that lies, a clock that is set, and several carers: random
 * steps, the same ones for the same seed. It fails with what was lost.
 */
export class PhoneLife {
  readonly organisations = new Map(people.map(({ root }) => [root, new Organisation(root)]))
  readonly locks = new Locks()
  readonly #log: string[] = []
  tabs: Tab[] = []
  person = people[0]!
  device: string | undefined
  time = day + 8 * 3_600_000
  #random: number
  #count = 0

  constructor(seed: number) {
    this.#random = seed + 1
    localStorage.setItem('vlBackend', home)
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

  get organisation() {
    return this.organisations.get(this.person.root)!
  }

  readonly fetch: TestBackEnd['fetch'] = (url, call) =>
    this.organisations.get(new URL(url).origin)!.backEnd.fetch(url, call)

  async openTab() {
    const id = {}
    vi.doMock('../platform/locks', () => ({
      withLock: <T>(_name: string, work: () => Promise<T>) => this.locks.request(id, work),
    }))
    const leaving: Tab['leaving'] = []
    vi.stubGlobal('addEventListener', (event: string, listener: () => void) => {
      if (event === 'pagehide') leaving.push(listener)
    })
    const { device, time } = this
    const phone = await startPhone(this, { device, time, userId: this.person.carer })
    this.device = phone.device
    this.tabs.push({ id, phone, screen: null, leaving })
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
      const id = this.pick(visitsOf(this.person.carer))
      tab.screen = await new tab.phone.VisitFactory().createAndFetchSingleVisitModel(id)
    } catch {
      tab.screen = null
    }
    if (tab.screen) this.#checkShown(tab.screen)
    return tab.screen
  }

  #owed({ saved, typed }: Organisation, id: number) {
    return Math.max(saved.get(id)?.text ?? 0, typed.get(id)?.at(-1)?.text ?? 0)
  }

  #checkShown(visit: Visit) {
    const owed = this.#owed(this.organisation, visit.id!)
    assert(Number(visit.get('notes')) >= owed, `Visit ${visit.id} is shown with older notes than ${owed}`)
  }

  readonly acts: Record<string, [weight: number, act: () => Promise<unknown>]> = {
    type: [30, async () => this.#type(await this.visit())],
    save: [15, async () => this.#save(await this.visit())],
    end: [8, async () => this.#save(await this.visit(), 'OK')],
    wait: [25, () => this.pass(this.pick([100, 1000, 4000, 31_000, 95_000]))],
    network: [
      12,
      () =>
        this.#setNetwork(
          this.pick(['on', 'on', 'off', 'lost answers', 'proxy page', 'refused', 'saves refused']),
        ),
    ],
    day: [6, async () => this.#openDay()],
    office: [
      6,
      async () =>
        this.organisation.backEnd.plan(this.pick([71, 72]), { description: `plan ${++this.#count}` }),
    ],
    kill: [4, () => this.#kill()],
    close: [4, () => this.#closeTab()],
    killInSave: [4, () => this.#killInSave()],
    otherTab: [4, () => this.#switchTab()],
    otherPerson: [3, () => this.#changePerson()],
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
    const { typed } = this.organisation
    typed.set(visit.id!, [...(typed.get(visit.id!) ?? []), { text, at: this.time }])
    this.#log.push(`  ${visit.id}: ${text}`)
  }

  async #save(visit: Visit | null, status?: 'OK') {
    if (!visit) return
    await this.#type(visit)
    if (status) visit.set({ status })
    const state = { text: Number(visit.get('notes')), status: visit.get('status') }
    await new this.tab.phone.VisitFactory().save(visit)
    this.organisation.saved.set(visit.id!, state)
    this.#log.push(`  ${visit.id}: saved ${state.text} ${state.status}`)
  }

  async #setNetwork(network: Network) {
    for (const { backEnd } of this.organisations.values()) backEnd.network = network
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
    const visits = factory.createNurseRangeCollection(this.person.carer, day, day + 24 * 3_600_000)
    await settle()
    await this.pass(2000 + this.random(40_000))
    factory.destroy()
    for (const { id } of visits)
      if (!visitsOf(this.person.carer).includes(id!)) throw new Error(`Visit ${id} is another carer's`)
  }

  /** What was typed in the last seconds may be lost with the app. */
  #forgetLastSeconds() {
    const { typed } = this.organisation
    for (const [id, texts] of typed) {
      const kept = texts.filter(({ at }) => at < this.time - 5000)
      typed.set(id, kept)
    }
  }

  async #kill() {
    this.#forgetLastSeconds()
    for (const { backEnd } of this.organisations.values()) backEnd.connection++
    for (const tab of this.tabs.splice(0)) this.#end(tab)
    await this.openTab()
  }

  #end({ id, phone }: Tab) {
    phone.kill()
    this.locks.forget(id)
  }

  /** A page that is closed gets a last word: nothing that was typed is lost with it. */
  async #closeTab() {
    await this.#type(await this.visit())
    const tab = this.tabs.pop()!
    for (const leave of tab.leaving) leave()
    this.#end(tab)
    if (!this.tabs.length) await this.openTab()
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

  async #changePerson(next = this.pick(people)) {
    await this.leaveScreen()
    for (const tab of this.tabs.splice(0, this.tabs.length - 1)) this.#end(tab)
    const { phone } = this.tab
    phone.signIn(null)
    phone.vent.fire('logout')
    if (this.random(2)) await this.pass(1000)
    if (next.root !== this.person.root) {
      // A sign-in with another company code begins with an empty local storage.
      localStorage.clear()
      localStorage.setItem('vlBackend', next.root)
      localStorage.setItem('sessionHash', 'known')
    }
    this.person = next
    this.#log.push(`  carer ${next.carer} of ${next.root}`)
    phone.signIn(next.carer)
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
    for (const person of people) {
      await this.#changePerson(person)
      await this.pass(200_000)
    }
    // What the last one has left unfinished goes out now.
    await this.#changePerson(people[1])
    await this.#changePerson(people[2])
    await this.pass(200_000)
    await this.#changePerson(people[0])
    await this.pass(200_000)
  }

  check() {
    for (const organisation of this.organisations.values()) {
      const { backEnd, saved } = organisation
      for (const [id, there] of backEnd.visits) {
        const owed = this.#owed(organisation, id)
        assert(Number(there.notes) >= owed, `The back end has older notes of visit ${id} than ${owed}`)
        const last = saved.get(id)
        if (last?.text === Number(there.notes))
          assert.equal(there.status, last.status, `The back end has another status of visit ${id}`)
        const arrived = backEnd.saves.filter((save) => save.id === id).map(({ notes }) => Number(notes))
        const isInOrder = arrived.every((text, place) => !place || text >= arrived[place - 1]!)
        assert(isInOrder, `An older save of visit ${id} came after a newer one: ${arrived.join()}`)
      }
    }
  }
}
