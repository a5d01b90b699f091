import assert from 'node:assert/strict'
import { vi } from 'vitest'
import { TIME_DAY, TIME_HOUR } from '../common/constants'
import { AddNote } from '../model/client/AddNote'
import type { Network } from './backEnd.fixture'
import { settle } from './device.fixture'
import { day, marksOf, medicineList, Organisation, timeOf } from './organisation.fixture'
import { startPhone, type TestPhone } from './phone.fixture'

const home = 'http://home'
/** The users of the phone: two carers of one organisation, and one of another, where the same ids belong to other records. */
const people = [
  { root: home, carer: 7 },
  { root: home, carer: 8 },
  { root: 'http://other', carer: 7 },
]

/** The browser's locks: one holder across all tabs. A tab that dies releases its lock. */
class Locks {
  #queue: { tab: object; run: () => void }[] = []
  holder: object | null = null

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
    if (this.holder !== tab) return
    this.holder = null
    this.#next()
  }

  #next() {
    const next = this.holder ? undefined : this.#queue.shift()
    if (!next) return
    this.holder = next.tab
    next.run()
  }
}

const networks: Network[] = [
  'on',
  'on',
  'off',
  'slow',
  'lost answers',
  'no answers',
  'proxy page',
  'refused',
  'saves refused',
]

type Visit = InstanceType<TestPhone['MobileVisit']>

interface Tab {
  id: object
  phone: TestPhone
  /** The sign-in that this tab belongs to. After a later sign-in elsewhere, it keeps running until somebody looks at it. */
  signIn: number
  /** The visit whose screen is open. */
  screen: Visit | null
  /** The day list, which goes on polling while a visit is open. */
  day: InstanceType<TestPhone['VisitFactory']> | null
  /** What the page does when it is left. */
  leaving: (() => void)[]
}

/**
 * A phone in everyday use, with several tabs, an unreliable network, a clock that is changed, and several carers. The steps are
 * random, but the same for the same seed. Fails with what was lost.
 */
export class PhoneLife {
  readonly organisations = new Map<string, Organisation>()
  readonly locks = new Locks()
  readonly #log: string[] = []
  tabs: Tab[] = []
  person = people[0]!
  signIns = 0
  device: string | undefined
  time = day + 8 * TIME_HOUR
  #random: number
  #count = 0

  constructor(seed: number) {
    this.#random = seed + 1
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

  readonly fetch: Organisation['fetch'] = (url, call) => {
    const organisation = this.organisations.get(new URL(url).origin)!
    organisation.sender = organisation === this.organisation ? this.person.carer : 0
    return organisation.fetch(url, call)
  }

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
    const properties = { mobileShowWorkShiftRowsInVisitList: 'true' }
    const phone = await startPhone(this, { device, time, properties, userId: this.person.carer })
    this.device = phone.device
    this.tabs.push({ id, phone, signIn: this.signIns, screen: null, day: null, leaving })
    await settle()
  }

  async pass(ms: number) {
    for (const { phone } of this.tabs) await phone.clock.pass(ms)
    this.time += ms
    await this.#deliver(1)
  }

  /** Delivers some of the requests that a slow network holds, in any order. */
  async #deliver(count: number) {
    for (const { held } of this.organisations.values())
      for (let rest = count; rest > 0 && held.length; rest--) held.splice(this.random(held.length), 1)[0]!()
    await settle()
  }

  async leaveScreen() {
    this.tab.screen = null
    this.tab.phone.vent.fire('global:blur')
    await settle()
  }

  /** A visit that this carer documents. */
  async visit() {
    const visit = await this.open()
    return visit?.hasNurse(this.person.carer) ? visit : null
  }

  async open(): Promise<Visit | null> {
    const { tab } = this
    if (tab.screen && this.random(3)) return tab.screen
    const id = this.pick(await this.#visitsOnPhone())
    if (!id) return null
    const opening = new tab.phone.VisitFactory().createAndFetchSingleVisitModel(id).catch(() => null)
    // If there is no answer, the carer doesn't wait for it.
    tab.screen = await Promise.race([opening, settle().then(() => null)])
    if (tab.screen) this.#checkShown(tab.screen)
    return tab.screen
  }

  /** The visits that a day list can show to this carer: those on the phone, and those from the back end. */
  async #visitsOnPhone() {
    const { carer } = this.person
    const { MobileVisit, pouchManager } = this.tab.phone
    const copies = await Promise.race([
      pouchManager.copies<object>('visits/').catch(() => []),
      settle().then(() => []),
    ])
    const held = copies.map((copy) => new MobileVisit(copy))
    const own = held.filter((visit) => visit.hasNurse(carer) || visit.getActivityOf(carer))
    return [...new Set([...own.map(({ id }) => id!), ...this.organisation.visitsFor(carer)])]
  }

  #checkShown(visit: Visit) {
    const { carer } = this.person
    if (!visit.hasNurse(carer)) return
    const owed = this.organisation.owed(visit.id!, carer)
    assert(
      this.organisation.lastOf(visit.get('notes'), carer) >= owed,
      `Visit ${visit.id} is shown with older notes than ${owed}`,
    )
  }

  readonly acts: Record<string, [weight: number, act: () => Promise<unknown>]> = {
    type: [30, async () => this.#type(await this.visit())],
    save: [15, async () => this.#save(await this.visit())],
    end: [8, async () => this.#save(await this.visit(), 'OK')],
    cancel: [4, async () => this.#cancel(await this.visit())],
    help: [8, async () => this.#help(await this.open())],
    pinNote: [4, () => this.#pinNote()],
    reportShift: [4, () => this.#reportShift()],
    typeMeanwhile: [10, () => this.#typeMeanwhile()],
    wait: [25, () => this.pass(this.pick([100, 1000, 4000, 31_000, 95_000]))],
    network: [12, () => this.#setNetwork(this.pick(networks))],
    day: [6, async () => this.#openDay()],
    office: [6, () => this.#replan()],
    take: [4, () => this.organisation.take(this.person.carer, this.pick(this.organisation.visitIds))],
    editor: [10, () => this.organisation.edit((list) => this.pick(list))],
    staff: [10, () => this.organisation.staff((list) => this.pick(list))],
    kill: [4, () => this.#kill()],
    close: [4, () => this.#closeTab()],
    killInSave: [4, () => this.#killInSave()],
    lookAway: [6, () => this.#lookAway()],
    otherPerson: [3, () => this.#changePerson()],
    weekend: [1, () => this.#passWeekend()],
    clockBack: [1, async () => this.tabs.forEach(({ phone }) => (phone.clock.offset -= this.random(1e7)))],
    fullDevice: [2, () => this.#fillDevice()],
    brokenStore: [2, () => this.#breakStore()],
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
    // Its screen has no field for notes.
    if (!visit || visit.isCancelled()) return
    const text = this.#nextText()
    const isDone = ['OK', 'RESTARTED'].includes(visit.get('status'))
    const isOthers = (line: string) => line && Number(line) % 10 !== this.person.carer
    const others = (visit.get('notes') ?? '').split('\n').filter(isOthers)
    visit.set({
      status: isDone ? 'RESTARTED' : 'STARTED',
      actualStartTime: visit.get('actualStartTime') ?? day + text,
      notes: [...others, text].join('\n'),
      serviceValues: this.#giveDose(visit, text),
    })
    const { typed } = this.organisation
    typed.set(visit.id!, [...(typed.get(visit.id!) ?? []), { text, at: this.tab.phone.clock.time }])
    this.#log.push(`  ${visit.id}: ${text}`)
  }

  /** Texts are growing numbers. Their last digit is the carer. */
  #nextText = () => ++this.#count * 10 + this.person.carer

  /** The only dose that this carer gives on a visit. Its name is the text. */
  #giveDose(visit: Visit, text: number) {
    const { carer } = this.person
    const others = marksOf(visit.attributes).filter(({ nurseId }) => nurseId != null && nurseId !== carer)
    const mark = { medicineId: 1, name: String(text), timestamp: new Date(day + text).toISOString() }
    const values = visit.get('serviceValues') ?? []
    const known = values.find(({ serviceElementId }) => serviceElementId === medicineList)
    const value = { id: null, visitId: visit.id, serviceElementId: medicineList, timestamp: text }
    return [
      ...values.filter((one) => one !== known),
      { ...value, ...known, value: JSON.stringify([...others, mark]) },
    ]
  }

  /** Begins or ends this carer's part in somebody else's visit. */
  async #help(visit: Visit | null) {
    const part = visit?.getActivityOf(this.person.carer)
    if (!visit || !part || (visit.isCancelled() && !part.isStarted())) return
    const startTime = part.get('startTime') ?? day + this.#nextText()
    part.set({ startTime, status: part.isStarted() ? 'OK' : part.isComplete() ? 'RESTARTED' : 'STARTED' })
    visit.setAdditionalNurseActivities(visit.getAdditionalNurseActivities())
    await new this.tab.phone.VisitFactory().save(part)
    await this.tab.phone.pouchManager.flush().catch(() => undefined)
    const { helpers } = this.organisation
    helpers.set(visit.id!, new Set(helpers.get(visit.id!)).add(this.person.carer))
    this.#log.push(`  ${visit.id}: helps since ${startTime - day}, ${part.get('status')}`)
  }

  /** Lets work in the store and the network advance by a few steps. */
  async #moments(below: number) {
    for (let moment = this.random(below); moment > 0; moment--)
      await new Promise((resolve) => setImmediate(resolve))
  }

  /** The carer continues while requests, polls and writes are in progress. */
  async #typeMeanwhile() {
    const visit = await this.visit()
    if (visit) void new this.tab.phone.VisitFactory().refresh(visit)
    const passing = this.pass(this.pick([1600, 31_000, 95_000]))
    await this.#moments(60)
    // If the office has given the visit to a colleague, its screen is gone.
    const own = visit?.hasNurse(this.person.carer) ? visit : null
    if (this.random(3)) await this.#type(own)
    else await this.#save(own)
    await passing
    if (visit === this.tab.screen && visit) this.#checkShown(visit)
  }

  async #save(visit: Visit | null, status?: 'OK') {
    if (!visit || visit.isCancelled()) return
    await this.#type(visit)
    if (status) visit.set({ status })
    await this.#keep(visit)
  }

  /** Cancels the visit, or withdraws the cancellation. */
  async #cancel(visit: Visit | null) {
    if (!visit || ['OK', 'RESTARTED'].includes(visit.get('status'))) return
    if (visit.isCancelled()) visit.setAsNotStarted()
    else visit.setAsCancelled('OTHER', '')
    this.organisation.helpers.get(visit.id!)?.delete(this.person.carer)
    visit.set('notify', true)
    await this.#keep(visit)
    visit.set('notify', false)
  }

  async #keep(visit: Visit) {
    const { organisation, person } = this
    const state = { text: organisation.lastOf(visit.get('notes'), person.carer), status: visit.get('status') }
    await new this.tab.phone.VisitFactory().save(visit)
    organisation.saved.set(visit.id!, [...(organisation.saved.get(visit.id!) ?? []), state])
    this.#log.push(`  ${visit.id}: saved ${state.text} ${state.status}`)
  }

  async #pinNote() {
    const { client, pinned } = this.organisation
    const note = `note ${++this.#count}`
    await this.tab.phone.pouchManager.saveModel(new AddNote({ clientId: client, note, createdAt: this.time }))
    pinned.push(note)
  }

  async #reportShift() {
    const factory = new this.tab.phone.WorkshiftFactory()
    const { carer } = this.person
    const shifts = factory.createWorkShiftNurseCollection(carer, day, day + TIME_DAY)
    await this.pass(this.random(4000))
    const shift = shifts.at(0)
    if (shift) {
      const notes = String(this.#nextText())
      await factory.save(shift.set({ status: 'OK', notes }))
      this.organisation.reported.set(carer, notes)
      this.#log.push(`  shift: ${notes}`)
    }
    factory.destroy()
  }

  async #setNetwork(network: Network) {
    for (const organisation of this.organisations.values()) organisation.network = network
    this.#log.push(`  ${network}`)
    await this.#deliver(Infinity)
    if (network !== 'on') return
    for (const { phone } of this.tabs) {
      if (phone.hasLiveSession()) continue
      phone.setSessionRefused(false)
      phone.vent.fire('login:onlineRestored')
    }
    await settle()
  }

  async #openDay() {
    const { tab } = this
    tab.day?.destroy()
    tab.day = new tab.phone.VisitFactory()
    const visits = tab.day.createNurseRangeCollection(this.person.carer, day, day + TIME_DAY)
    await this.pass(2000 + this.random(40_000))
    const { carer } = this.person
    for (const visit of visits)
      if (!visit.allocatedToUser(carer) && !visit.getActivityOf(carer))
        throw new Error(`Visit ${visit.id} is another carer's`)
  }

  /** The office changes a visit, or moves it to another day or back. */
  async #replan() {
    const id = this.pick(this.organisation.visitIds)
    const start = timeOf(id) + this.random(2) * TIME_DAY
    await this.organisation.change(id, this.random(2) ? { description: `plan ${++this.#count}` } : { start })
    this.#log.push(`  ${id}`)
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
    for (const tab of this.tabs.splice(0)) this.#end(tab)
    await this.openTab()
  }

  #end({ id, phone }: Tab) {
    phone.kill()
    // The saves that it was sending never arrive.
    if (this.locks.holder === id)
      for (const organisation of this.organisations.values()) organisation.held = []
    this.locks.forget(id)
  }

  /** A page that is closed can still store its last changes, so nothing that was typed is lost. */
  async #closeTab() {
    await this.#type(await this.visit())
    const tab = this.tabs.pop()!
    for (const leave of tab.leaving) leave()
    this.#end(tab)
    await this.#turnToLast()
    await this.#comeBack()
  }

  async #killInSave() {
    const visit = await this.visit()
    const saving = this.#save(visit).catch(() => undefined)
    await this.#moments(30)
    void saving
    await this.#kill()
  }

  /** The carer leaves everything open, and returns to it or to another tab. */
  async #lookAway() {
    for (const leave of this.tab.leaving) leave()
    if (this.tabs.length < 2) await this.openTab()
    else if (this.random(3)) {
      this.tabs.reverse()
      await this.#turnToLast()
    } else await this.pass(this.random(100_000))
    await this.#comeBack()
  }

  /** A tab is restarted if somebody has signed in elsewhere since. */
  async #turnToLast() {
    if (this.tabs.at(-1)?.signIn === this.signIns) return
    const tab = this.tabs.pop()
    if (tab) this.#end(tab)
    await this.openTab()
  }

  async #comeBack() {
    const { phone, screen } = this.tab
    phone.vent.fire('global:focus')
    if (!screen) return
    const caughtUp = new phone.VisitFactory().catchUp(screen)
    const isDone = await Promise.race([caughtUp.then(() => true), settle()])
    if (isDone) this.#checkShown(screen)
  }

  /** The phone is off for some days. The next sign-in then cleans it up. */
  async #passWeekend() {
    for (const tab of this.tabs.splice(0)) {
      for (const leave of tab.leaving) leave()
      this.#end(tab)
    }
    this.time += 3 * TIME_DAY
    await this.openTab()
    await this.tab.phone.cleanupOldVisitData()
  }

  async #changePerson(next = this.pick(people)) {
    await this.leaveScreen()
    const { phone } = this.tab
    phone.signIn(null)
    phone.vent.fire('logout')
    if (this.random(2)) await this.pass(1000)
    this.tab.day?.destroy()
    this.tab.day = null
    if (next.root !== this.person.root) {
      // A sign-in with another company code begins with an empty local storage.
      localStorage.clear()
      localStorage.setItem('vlBackend', next.root)
      localStorage.setItem('sessionHash', 'known')
    }
    this.person = next
    this.tab.signIn = ++this.signIns
    this.#log.push(`  carer ${next.carer} of ${next.root}`)
    phone.signIn(next.carer)
    phone.vent.fire('login')
    await settle()
  }

  async #fillDevice() {
    const { phone } = this.tab
    const visit = await this.visit()
    phone.setFull(true)
    await this.#type(visit)
    // The carer is told that the visit isn't saved. It is saved once there is space again.
    if (visit) await assert.rejects(new phone.VisitFactory().save(visit), /No room/)
    await this.pass(this.random(10_000))
    phone.setFull(false)
    await this.pass(31_000)
  }

  /** After hours in the background, the store accepts nothing until it is reopened. */
  async #breakStore() {
    const visit = await this.visit()
    if (!visit || visit.isCancelled()) return
    this.tab.phone.breakStore(this.random(2) === 1)
    const saving = this.#save(visit)
    await this.pass(31_000)
    await saving
  }

  async live(steps: number) {
    for (const root of new Set(people.map((person) => person.root))) {
      const carers = people.filter((person) => person.root === root).map(({ carer }) => carer)
      this.organisations.set(root, await Organisation.open(root, carers))
    }
    localStorage.setItem('vlBackend', home)
    localStorage.setItem('sessionHash', 'known')
    try {
      await this.openTab()
      for (let step = 0; step < steps; step++) await this.step()
      await this.end()
      for (const organisation of this.organisations.values()) organisation.check()
    } catch (error) {
      throw new Error(`${String(error)}\nThe last steps:\n${this.#log.slice(-60).join('\n')}`, {
        cause: error,
      })
    }
  }

  /** Everybody signs in once more with a good network, so that everything on the phone reaches the back end. */
  async end() {
    await this.#setNetwork('on')
    await this.pass(400_000)
    const waiting = await this.tab.phone.pouchManager.queue.queuedSaves()
    assert.equal(waiting.size, 0, 'Saves go on waiting')
    for (const person of people) {
      await this.#changePerson(person)
      await this.pass(200_000)
    }
    // Sends what the last carer has left unfinished.
    await this.#changePerson(people[1])
    await this.#changePerson(people[2])
    await this.pass(200_000)
    await this.#changePerson(people[0])
    await this.pass(200_000)
  }
}
