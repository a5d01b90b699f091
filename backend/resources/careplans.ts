import type {
  ArchivedCareplanRecord,
  CareplanRecord,
  CareplanRowRecord,
  CareplanTemplateRecord,
} from '../../src/model/careplan/CareplanRecord'
import type { Backend, Call, Person } from '../backend'
import { asFlag, asNumber, asText, kept, readOpen } from '../fields'
import { Refusal, unknown } from '../refusal'
import { admin, all, office, staff } from '../roles'
import type { Store } from '../store'
import { dayFrom, idFrom, idsFrom, listFrom, midnightOf, recordFrom } from '../wire'
import { dayOf } from '../zone'

/** A client's plan, or with a `reviewDate` one of its archived versions. */
export type StoredCareplan = CareplanRecord & Partial<ArchivedCareplanRecord> & { id: number; client: number }
type StoredTemplate = CareplanTemplateRecord & { id: number }

export const careplanTable = (store: Store) =>
  store.table<StoredCareplan>('careplans', {
    client: (plan) => plan.client,
    reviewDate: (plan) => plan.reviewDate,
  })
export const careplanTemplateTable = (store: Store) => store.table<StoredTemplate>('careplan_template')

const emptyRow: CareplanRowRecord = {
  id: null,
  category: '',
  status: null,
  need: '',
  goal: '',
  interventions: '',
  services: [],
  isDeleted: false,
}

/** An empty answer tells the app that there is no such record. */
const nothing = ''

/** Care plans with their reviewed versions, and the template from which they are made. */
export function careplans(backend: Backend) {
  const { route, store, clients, visits, organisation, notifications, everyMinute, now } = backend
  const plans = careplanTable(store)
  const templates = careplanTemplateTable(store)

  const created = (person: Person) => ({ createdUser: person.id, createdTimestamp: now() })
  const newRow = (row: CareplanRowRecord): CareplanRowRecord => ({
    ...row,
    id: store.nextId('careplanRow'),
    parentId: null,
  })

  const readRow = (body: unknown, stored: CareplanRowRecord) => ({
    ...readOpen<CareplanRowRecord>(body, stored, {
      category: asText,
      status: asNumber,
      need: asText,
      goal: asText,
      interventions: asText,
      services: idsFrom,
      isDeleted: asFlag,
      createdUser: kept,
      createdTimestamp: kept,
      parentId: kept,
    }),
    id: stored.id,
  })

  /**
   * The rows after a save. Only flagged rows are removed: a row that is missing in the request is a colleague's. Rows
   * with other ids, such as those of a copied template, are new.
   */
  function readRows(body: unknown, stored: CareplanRowRecord[], person: Person) {
    const sent = listFrom(body).map((row) => recordFrom<CareplanRowRecord>(row))
    const ids = sent.map(({ id }) => idFrom(id))
    const read = sent.map((row, place) => {
      const known = stored.find(({ id }) => id === ids[place])
      return known ? readRow(row, known) : { ...readRow(row, emptyRow), ...created(person) }
    })
    const isStored = ({ id }: CareplanRowRecord) => stored.some((row) => row.id === id)
    return [
      ...stored.map((row) => read.find(({ id }) => id === row.id) ?? row),
      ...read.filter((row) => !isStored(row)),
    ]
      .filter(({ isDeleted }) => !isDeleted)
      .map((row) => (row.id === null ? newRow(row) : row))
  }

  const readPlan = <T extends Omit<StoredCareplan, 'id'>>(body: unknown, stored: T, person: Person): T =>
    readOpen<T>(body, stored, {
      id: kept,
      client: kept,
      // Only a lock or a review changes these.
      review: kept,
      needsReviewDate: kept,
      locked: kept,
      reviewDate: kept,
      reviewUser: kept,
      createdUser: kept,
      createdTimestamp: kept,
      rows: (rows: unknown, before: CareplanRowRecord[]) => readRows(rows, before, person),
    } as never)

  const planOf = (client: number) => plans.where('client = ? and reviewDate is null', client)[0]

  function create(clientId: number | null, { body, person }: Call) {
    const client = clients.known(clientId).id
    if (planOf(client)) throw new Refusal(400, 2001, 'The client has a care plan already')
    const empty = { client, review: null, needsReviewDate: null, locked: false, rows: [], ...created(person) }
    return plans.insert(readPlan(body, empty, person))
  }

  const found = ({ params }: Call) => {
    const plan = plans.get(idFrom(params.id))
    if (!plan) throw unknown(2000, 'There is no such care plan')
    return plan
  }
  /** The current plan; an archived version never changes. */
  const current = (call: Call) => {
    const plan = found(call)
    if (plan.reviewDate) throw new Refusal(400, 2001, 'An archived care plan does not change')
    return plan
  }
  /** The changed plan, with who changed it last and when. */
  function change(call: Call) {
    const plan = current(call)
    if (plan.locked) throw new Refusal(400, 2001, 'A locked care plan does not change before its review')
    return { ...readPlan(call.body, plan, call.person), ...created(call.person) }
  }

  const lock = (
    plan: StoredCareplan,
    { needsReviewDate = plan.needsReviewDate }: Partial<CareplanRecord>,
  ) => {
    const { zone } = organisation
    return plans.update({
      ...plan,
      locked: true,
      needsReviewDate: midnightOf(dayFrom(needsReviewDate, zone), zone),
    })
  }

  const path = 'api/v1/careplan'
  route(
    'GET',
    `${path}/careplanForClient/:clientId`,
    all,
    ({ params, person }) => {
      const client = clients.readable(person, idFrom(params.clientId))
      return planOf(client.id) ?? nothing
    },
    { isOneRecord: true },
  )
  route('POST', `${path}/careplanForClient/:clientId`, office, (call) =>
    create(idFrom(call.params.clientId), call),
  )
  route('GET', `${path}/history/:clientId`, staff, ({ params }) => ({
    archivedCarePlans: plans.where(
      'client = ? and reviewDate is not null',
      clients.known(idFrom(params.clientId)).id,
    ),
  }))
  route('POST', `${path}/lock`, office, (call) =>
    lock(create(idFrom(recordFrom<CareplanRecord>(call.body).client), call), call.body),
  )
  route('PUT', `${path}/lock/:id`, office, (call) => lock(change(call), call.body), {
    readAt: `${path}/:id`,
  })

  route('PUT', `${path}/review/:id`, office, (call) => {
    const plan = current(call)
    const review = asText(call.body.review)
    const { id, ...version } = plan
    plans.insert({
      ...version,
      review,
      reviewDate: now(),
      reviewUser: call.person.id,
      rows: plan.rows.map((row) => ({ ...newRow(row), parentId: row.id })),
    })
    notifications.end("type = 'CAREPLAN_REVIEW_DUE' and client = ?", plan.client)
    return plans.update({ ...plan, review, locked: false, needsReviewDate: null })
  })

  route('GET', `${path}/:id`, all, (call) => {
    const plan = found(call)
    clients.readable(call.person, plan.client)
    return plan
  })
  route('PUT', `${path}/:id`, office, (call) => plans.update(change(call)))

  const saveTemplate = (stored: Omit<StoredTemplate, 'id'> & { id?: number }, { body, person }: Call) => {
    const sent = recordFrom<{ carePlanTemplate: CareplanTemplateRecord }>(body).carePlanTemplate
    const { rows } = recordFrom<CareplanTemplateRecord>(sent)
    const template = {
      ...stored,
      rows: rows === undefined ? stored.rows : readRows(rows, stored.rows, person),
    }
    return {
      carePlanTemplate:
        template.id === undefined ? templates.insert(template) : templates.update(template as StoredTemplate),
    }
  }

  route('GET', 'api/v1/carePlanTemplate', staff, () => {
    const [carePlanTemplate] = templates.all()
    return carePlanTemplate ? { carePlanTemplate } : nothing
  })
  route('POST', 'api/v1/carePlanTemplate', admin, (call) => {
    if (templates.count) throw new Refusal(400, 2001, 'The organisation has a template already')
    return saveTemplate({ rows: [], ...created(call.person) }, call)
  })
  route('PUT', 'api/v1/carePlanTemplate/:id', admin, (call) => {
    const template = templates.get(idFrom(call.params.id))
    if (!template) throw unknown(2000, 'There is no such template')
    return saveTemplate(template, call)
  })

  everyMinute(() => {
    const { zone } = organisation
    const last = dayOf(now(), zone) + organisation.number('daysBeforeCareplanReviewDue', 0)
    const serviceEndOf = visits.serviceEnds(now())
    for (const { client, locked, needsReviewDate } of plans.where('reviewDate is null')) {
      if (!locked || !needsReviewDate || dayOf(needsReviewDate, zone) > last) continue
      if (serviceEndOf(client) < now()) continue
      const note = String(needsReviewDate)
      const condition = "type = 'CAREPLAN_REVIEW_DUE' and client = ? and note = ?"
      if (!notifications.isTold(condition, client, note))
        notifications.raise('CAREPLAN_REVIEW_DUE', { relatesToClient: client, note })
    }
  })
}
