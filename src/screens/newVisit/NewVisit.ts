import { makeAutoObservable, observableRef, reaction } from 'mobx'
import { getPropertyCsvValues } from '../../common/properties'
import { EPropertyFilteredServices } from '../../common/propertyNames'
import { getLengthProblem } from '../../common/strings'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Client } from '../../model/client/Client'
import type { ClientRecord } from '../../model/client/ClientRecord'
import type { Service } from '../../model/service/Service'
import { ServiceCollection } from '../../model/service/ServiceCollection'
import type { ServiceRecord } from '../../model/service/ServiceRecord'
import { longestDescription } from '../../model/visit/constants'
import { Visit } from '../../model/visit/Visit'
import { addNewClient } from '../../offline/ClientFactory'
import { Creation } from './Creation'
import { getFirstTimes, type PlannedTimes } from './plannedTimes'
import { VisitNurseCreate } from './VisitNurseCreate'

const typedFields = [
  'times',
  'isOwn',
  'visitTypeId',
  'description',
  'firstnames',
  'lastname',
  'isNewClient',
  'chosenName',
  'wasServiceOver',
] as const

/** What waits on the device. */
interface Typed {
  fields: Partial<Record<(typeof typedFields)[number], unknown>>
  /** Of a client's whole record no more than this page needs. */
  chosen: Partial<ClientRecord> | null
  services: ServiceRecord[]
}

/** A visit that a carer plans, while it is typed. */
export class NewVisit {
  readonly creation = new Creation<Typed>()
  times: PlannedTimes
  /** The carer's own; else nobody's yet. */
  isOwn = true
  visitTypeId: number | null = null
  description = ''
  firstnames = ''
  lastname = ''
  isNewClient = false
  /** Chosen from the list; remembered while the client is a new one. */
  private chosen: Client | null = null
  /** As the list has it, which tells two of one name apart. */
  private chosenName = ''
  /** The chosen client was taken back because the visit would begin after the end of the service. */
  private wasServiceOver = false
  private services = new ServiceCollection()

  constructor(day: number | undefined) {
    this.times = getFirstTimes(day)
    const { typed } = this.creation
    if (typed) {
      Object.assign(this, typed.fields)
      this.chosen = typed.chosen && new Client(typed.chosen)
      this.services.add(typed.services)
    }
    makeAutoObservable<this, 'chosen' | 'services'>(this, {
      creation: false,
      services: false,
      chosen: observableRef,
      times: observableRef,
    })
    reaction(
      () => this.#typed,
      (next) => this.creation.keep(next),
    )
  }

  get #typed(): Typed {
    const { id, firstnames, lastname, clientServiceInformation } = this.chosen?.attributes ?? {}
    return {
      fields: Object.fromEntries(typedFields.map((name) => [name, this[name]])),
      chosen: this.chosen && { id, firstnames, lastname, clientServiceInformation },
      services: this.services.toJSON(),
    }
  }

  /** Whom the visit is for, unless the client is new. */
  get client() {
    return this.isNewClient ? null : this.chosen
  }

  get clientLabel() {
    if (this.isNewClient || (!this.chosen && this.wasServiceOver)) return t('clients.dropdown.add client')
    return this.chosen ? this.chosenName : t('form.select one')
  }

  get lengthProblem() {
    return getLengthProblem(this.description, longestDescription)
  }

  change(
    values: Partial<Pick<NewVisit, 'isOwn' | 'visitTypeId' | 'description' | 'firstnames' | 'lastname'>>,
  ) {
    Object.assign(this, values)
    this.creation.clear()
  }

  setTimes(times: PlannedTimes) {
    this.times = times
    this.creation.clear()
    this.#checkClientServiceTime()
  }

  selectClient(client: Client) {
    this.chosen = client
    this.chosenName = vl.clientCollection?.getDistinctName(client) ?? client.getFullName()
    this.#clientChanged()
  }

  setNewClient(isNew: boolean) {
    this.isNewClient = isNew
    this.#clientChanged()
    this.#checkClientServiceTime()
  }

  /** By their names. */
  get addedServices() {
    return this.services.models
  }

  addService(service: Service) {
    this.services.add(service.toJSON())
    this.creation.clear()
  }

  removeService(service: Service) {
    this.services.remove(service)
  }

  /** What of the catalogue can still be added. */
  offeredServices(catalogue: readonly Service[]) {
    const left = getPropertyCsvValues(EPropertyFilteredServices)
    return catalogue.filter(({ id }) => !left.includes(String(id)) && !this.services.get(id))
  }

  create() {
    const hasNames = this.firstnames.trim() && this.lastname.trim()
    if (this.isNewClient ? !hasNames : !this.client) {
      this.creation.failure = [t('reports.monthly.select client')]
      return Promise.resolve()
    }
    if (this.lengthProblem) {
      this.creation.failure = [`${t('form.schedule.description')}: ${this.lengthProblem}`]
      return Promise.resolve()
    }
    return this.creation.run(this.times, () => this.#send())
  }

  async #send() {
    const { firstnames, lastname } = this
    const { client, visit } = await this.#record().create()
    // A back end of one's own may answer the id alone.
    const known = { ...(this.isNewClient && { firstnames, lastname }), ...client }
    if (known.id && known.lastname) addNewClient(new Client(known))
    // One without a carer belongs into nobody's day.
    return this.isOwn && visit ? new Visit(visit) : null
  }

  #record() {
    const { client, firstnames, lastname, description } = this
    const serviceForm = client?.get('clientServiceInformation.serviceForm')
    return new VisitNurseCreate({
      ...this.times,
      ...this.creation.mark,
      nurse_id: this.isOwn ? vl.user.id : null,
      client_id: client?.id ?? null,
      newClientInfo: client ? { firstnames: null, lastname: null } : { firstnames, lastname },
      visitTypeId: this.visitTypeId,
      serviceFormId: serviceForm?.id ?? null,
      services: this.services.map(({ id }) => id!),
      description: description || null,
    })
  }

  #clientChanged() {
    const visitType = this.client?.get('clientServiceInformation.defaultVisitType')
    this.visitTypeId = visitType && !visitType.removed ? visitType.id : null
    this.firstnames = ''
    this.lastname = ''
    this.wasServiceOver = false
    this.creation.clear()
  }

  /** Looks only at the client whom the visit has now: the names of a new one stay. */
  #checkClientServiceTime() {
    if (!this.client || !this.client.hasServiceEndedAt(this.times.plannedStartTime)) return
    this.chosen = null
    this.#clientChanged()
    this.wasServiceOver = true
  }
}
