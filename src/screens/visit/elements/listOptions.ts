import { getDateString } from '../../../common/dates'
import type { Client } from '../../../model/client/Client'
import type { ListFlags } from '../../../model/service/ListFlags'
import type { ServiceElementRecord } from '../../../model/service/ServiceRecord'
import type { Visit } from '../../../model/visit/Visit'
import { trackError } from '../../../platform/crashReports'

export interface ListOption {
  /** What is recorded; a heading among the options has none. */
  key?: string | number
  text: string
  isDefault?: boolean
}

export type CodeSet = readonly (string | { key: string; value: string })[]

const codeSets = import.meta.glob<{ default: CodeSet }>('./codesets/*.ts')

/** The named list of codes; an unknown name gives an empty one. */
export async function loadCodeSet(name: string): Promise<CodeSet> {
  const file = codeSets[`./codesets/${name.replaceAll(/[^A-Za-z0-9]/g, '_')}.ts`]
  return file ? (await file()).default : []
}

const optionOfCode = (entry: CodeSet[number]): ListOption => {
  const text = typeof entry === 'string' ? entry.trim() : `${entry.key} ${entry.value}`
  return { key: text, text }
}

/** The options that the element itself names. */
export const getOwnOptions = ({ minValue }: Pick<ServiceElementRecord, 'minValue'>): ListOption[] =>
  minValue ? String(minValue).split(',').map(optionOfCode) : []

export const getCodeOptions = (codes: CodeSet) => codes.map(optionOfCode)

interface ServiceEvent {
  id: string | number
  name: string
  start?: number | null
  end?: number | null
  isDefault?: boolean
}

/** The client's own data for such a list. */
interface ServiceEvents {
  function?: Record<string, { area?: Record<string, { serviceEvents?: ServiceEvent[] }> }>
}

/** The client's service events, those of the function and area chosen beside the list first. */
export function getClientOptions(flags: ListFlags, client: Client | null, visit: Visit): ListOption[] {
  const entries = client?.get('custom1')?.[flags.valueOf('inClientCustomData')!]
  if (!entries?.t1) return []
  const chosen = (name: 'functionElemId' | 'areaElemId') => {
    const [value] = visit.getServiceValuesForElementId(flags.valueOf(name) ?? '')
    return value?.getText() ?? ''
  }
  const [chosenFunction, chosenArea] = [chosen('functionElemId'), chosen('areaElemId')]
  try {
    const { function: functions = {} } = JSON.parse(entries.t1) as ServiceEvents
    const groups = Object.entries(functions).flatMap(([functionKey, { area: areas = {} }]) =>
      Object.entries(areas)
        .filter(([, { serviceEvents }]) => serviceEvents?.length)
        .map(([areaKey, { serviceEvents }]) => ({
          isChosen: chosenFunction.startsWith(functionKey) && (!chosenArea || chosenArea.startsWith(areaKey)),
          options: [{ text: `--- ${areaKey} (${functionKey}) ---` }, ...serviceEvents!.map(optionOfEvent)],
        })),
    )
    return [
      ...groups.filter(({ isChosen }) => isChosen),
      ...groups.filter(({ isChosen }) => !isChosen),
    ].flatMap(({ options }) => options)
  } catch (error) {
    trackError(error, { clientId: client?.id })
    return []
  }
}

function optionOfEvent({ id, name, start, end, isDefault }: ServiceEvent): ListOption {
  const day = (time: number | null | undefined) => (time ? getDateString(time) : '')
  return { key: id, text: `${name} (${day(start)}-${day(end)})`, isDefault }
}

/** The default of the list: first the option for the visit type, then the first one that is marked or named as the default. */
export function findDefault(options: ListOption[], flags: ListFlags, visitTypeId: number | null | undefined) {
  const startsWith = (prefix: string | undefined) => (option: ListOption) =>
    prefix !== undefined && option.key !== undefined && String(option.key).startsWith(prefix)
  const ofVisitType = flags.startsByVisitType[visitTypeId ?? '']
  const isNamed = startsWith(flags.valueOf('defaultStartsWith'))
  return (
    options.findLast(startsWith(ofVisitType || undefined)) ??
    options.find((option) => option.key !== undefined && (option.isDefault || isNamed(option)))
  )?.key
}
