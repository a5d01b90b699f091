import { tryValidateModelDate, validateNotNullOrEmpty } from '../../common/validators'
import { Collection } from '../Collection'
import { changeListOf, listOf } from '../listOf'
import { Model } from '../Model'
import type { Service } from '../service/Service'
import type { ConditionRecord, ConditionServiceRecord } from './ClientRecord'
import { ServiceEntry, ServiceEntryCollection } from './ServiceEntry'

/** A service that a client needs because of a condition. */
export class ClientConditionService extends ServiceEntry<ConditionServiceRecord> {
  protected override defaults(): ConditionServiceRecord {
    return { description: null, clientConditionService: { service: null } }
  }

  getServiceId() {
    return this.get('clientConditionService.service')
  }

  setService(service: Service) {
    this.set('clientConditionService', { service: service.id })
  }
}

export class ClientConditionServiceCollection extends ServiceEntryCollection<ClientConditionService> {
  protected make(values: Partial<ConditionServiceRecord>) {
    return new ClientConditionService(values)
  }
}

export class ClientCondition extends Model<ConditionRecord> {
  protected override defaults(): Partial<ConditionRecord> {
    return { name: null, description: null, targets: null, noticed: null, closed: null, services: [] }
  }

  override getValidators() {
    return { name: validateNotNullOrEmpty, noticed: tryValidateModelDate, closed: tryValidateModelDate }
  }

  getServices(): ClientConditionServiceCollection {
    return listOf(ClientConditionServiceCollection, this.attributes.services)
  }

  /** @public */
  getConditionService(entry: ClientConditionService) {
    return this.getServices().getLike(entry)
  }

  /** @public */
  addConditionService(entry: ClientConditionService) {
    this.#changeServices((list) => list.put(entry))
  }

  /** @public */
  removeConditionService(entry: ClientConditionService) {
    this.#changeServices((list) => list.take(entry))
  }

  #changeServices(change: (list: ClientConditionServiceCollection) => void) {
    this.set('services', changeListOf(ClientConditionServiceCollection, this.attributes.services, change))
  }
}

/** Conditions, sorted by the date when they were noticed. */
export class ClientConditionCollection extends Collection<ClientCondition> {
  protected make(values: Partial<ConditionRecord>) {
    return new ClientCondition(values)
  }

  override comparator(condition: ClientCondition) {
    return condition.get('noticed')
  }
}
