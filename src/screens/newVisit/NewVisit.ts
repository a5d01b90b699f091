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

/** What is kept on the device. */
interface Typed {
  fields: Partial<Record<(typeof typedFields)[number], unknown>>
  /** Only the fields of the client's record that this page needs. */
  chosen: Partial<ClientRecord> | null
  services: ServiceRecord[]
}

/** A visit that a carer is planning. */
export class NewVisit {
  readonly creation = new Creation<Typed>()
  times: PlannedTimes
  /** Whether the visit is the carer's own, or has no carer yet. */
  isOwn = true
  visitTypeId: number | null = null
  description = ''
  firstnames = ''
  lastname = ''
  isNewClient = false
  /** The client chosen from the list. Still remembered while a new client is entered. */
  private chosen: Client | null = null
  /** The name as it is in the list, which tells two clients of the same name apart. */
  private chosenName = ''
  /** Whether the chosen client was removed because the visit would begin after the end of the service. */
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

  /** The client of the visit, unless it is a new one. */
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

  /** Sorted by name. */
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

  /** The services in the catalogue that can still be added. */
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
    // An organisation's own back end may return only the id.
    const known = { ...(this.isNewClient && { firstnames, lastname }), ...client }
    if (known.id && known.lastname) addNewClient(new Client(known))
    // A visit without a carer isn't on anybody's day.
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

  /** Removes the chosen client if their service has ended by the start. The names of a new client stay. */
  #checkClientServiceTime() {
    if (!this.client || !this.client.hasServiceEndedAt(this.times.plannedStartTime)) return
    this.chosen = null
    this.#clientChanged()
    this.wasServiceOver = true
  }
}
