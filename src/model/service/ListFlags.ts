import { trackError } from '../../platform/crashReports'
import type { ServiceElementRecord } from './ServiceRecord'

/** What an element says about its list: "rememberMe", "defaultStartsWith=..." and the like. */
export class ListFlags {
  readonly #flags: string[]

  constructor({ defaultValue }: Pick<ServiceElementRecord, 'defaultValue'>) {
    this.#flags = String(defaultValue ?? '')
      .split(',')
      .map((flag) => flag.trim())
  }

  has(name: 'rememberMe' | 'inResources') {
    return this.#flags.includes(name)
  }

  /** The text after "=", up to the next one; undefined when there is no such flag. */
  valueOf(
    name: 'defaultStartsWith' | 'visitTypeMap' | 'inClientCustomData' | 'functionElemId' | 'areaElemId',
  ) {
    const flag = this.#flags.find((one) => one.startsWith(name))
    return flag && (flag.split('=')[1] ?? '').trim()
  }

  /** What the default starts with on each type of visit, by the type's id. */
  get startsByVisitType(): Record<string, string> {
    const map = this.valueOf('visitTypeMap')
    if (!map) return {}
    try {
      // Commas separate the flags, so the map has semicolons instead.
      const starts = Object.entries(JSON.parse(map.replaceAll(';', ',')) as Record<string, unknown>)
      return Object.fromEntries(starts.map(([typeId, start]) => [typeId, String(start ?? '').trim()]))
    } catch (error) {
      trackError(error, { visitTypeMap: map })
      return {}
    }
  }
}
