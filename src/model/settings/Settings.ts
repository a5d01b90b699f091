import { language } from '../../common/texts'
import { validateNotNullOrEmpty } from '../../common/validators'
import { noAddress } from '../address/AddressRecord'
import { changeListOf, listOf } from '../listOf'
import { Model } from '../Model'
import { FormOfServiceCollection, type FormOfService } from './FormOfService'
import type {
  InvoiceContactRecord,
  PropertyRecord,
  SettingsRecord,
  SettingsVisitType,
} from './SettingsRecord'
import { SettingsPropertyCollection } from './SettingsProperty'
import { VisitTypeCollection, type VisitType } from './VisitType'

type Id = number | string | null | undefined

/** The settings of a care organisation. `vl.settings()` returns the current ones. */
export class Settings extends Model<SettingsRecord> {
  protected override defaults(): Partial<SettingsRecord> {
    return {
      enableOptimization: false,
      disableNurseSchedule: false,
      incidentReports: false,
      companyAddress: noAddress(),
      features: { sleepIn: false },
      importInterfaces: { cibit: false, mhc: false, tvelho: false },
      properties: [],
      draggingResolutionMin: 5,
    }
  }

  protected override lists() {
    return ['visitTypes', 'formsOfService', 'clientCustom1Model', 'nurseCustom1Model']
  }

  protected override urlRoot() {
    return 'settings'
  }

  override getValidators() {
    return { customerName: validateNotNullOrEmpty }
  }

  getCustomerName() {
    return this.get('customerName')
  }

  getIntercomId() {
    return this.get('intercomId')
  }

  get formsOfService(): FormOfServiceCollection {
    return listOf(FormOfServiceCollection, this.attributes.formsOfService)
  }

  get visitTypes(): VisitTypeCollection {
    return listOf(VisitTypeCollection, this.attributes.visitTypes)
  }

  get properties() {
    return new SettingsPropertyCollection(this.attributes.properties, { settingsId: this.id })
  }

  /** The invoice contacts that are still in use. Removed ones are only offered for records that already have them. */
  get activeFormsOfService(): FormOfService[] {
    return this.formsOfService.filter((contact) => !contact.get('removed'))
  }

  get activeVisitTypes(): VisitType[] {
    return this.visitTypes.filter((visitType) => !visitType.get('removed'))
  }

  /** Adds the entry, or updates the one with the same id (for a property: the same name). @public */
  addFormOfService(entry: Partial<InvoiceContactRecord>) {
    const entries = changeListOf(FormOfServiceCollection, this.attributes.formsOfService, (list) =>
      list.add(entry, { merge: true }),
    )
    this.set('formsOfService', entries)
  }

  /** @public */
  addVisitType(entry: Partial<SettingsVisitType>) {
    const entries = changeListOf(VisitTypeCollection, this.attributes.visitTypes, (list) =>
      list.add(entry, { merge: true }),
    )
    this.updateVisitTypes(entries)
  }

  /** @public */
  addProperty(entry: PropertyRecord) {
    const list = this.properties
    list.add(entry, { merge: true })
    this.set('properties', list.toJSON())
  }

  /** @public */
  removeFormOfService({ id }: { id: Id }) {
    this.set('formsOfService', without(this.get('formsOfService'), 'id', id))
  }

  /** @public */
  removeVisitType({ id }: { id: Id }) {
    this.updateVisitTypes(without(this.get('visitTypes'), 'id', id))
  }

  /** @public */
  removeProperty({ name }: { name: string }) {
    this.set('properties', without(this.get('properties'), 'name', name))
  }

  updateVisitTypes(visitTypes: SettingsVisitType[]) {
    this.set('visitTypes', visitTypes)
  }

  getInvoiceContactWithId(id: Id) {
    return this.formsOfService.get(id)
  }

  getVisitTypeWithId(id: Id) {
    return this.visitTypes.get(id)
  }

  getVisitTypeNameById(id: Id) {
    return this.getVisitTypeWithId(id)?.getLocalizedName() || '-'
  }

  /** Where a client's custom field is shown, by its key or by the path of one of its inputs ("custom1.diet.c1"). @public */
  getUiPlacementForClientCustomDataKey(path: string): string | undefined {
    const key = path.replace(/^custom1\.(.+?)(\.(c[123]|t1))?$/, '$1')
    const definitions = (this.get('clientCustom1Model') ?? []).filter((definition) => definition.key === key)
    return (definitions.find(({ locale }) => locale === language()) ?? definitions[0])?.uiPlacement
  }
}

const without = <T extends object>(entries: T[] | undefined, name: keyof T, value: unknown) =>
  (entries ?? []).filter((entry) => String(entry[name]) !== String(value))
