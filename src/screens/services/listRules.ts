import { ListFlags } from '../../model/service/ListFlags'
import type { ServiceElementRecord } from '../../model/service/ServiceRecord'

/** Where a list gets its options from: its own ones, a code list, or the client's own data. */
export type OptionSource = 'own' | 'codes' | 'client'

/** What a list element does. Its parameters express this in two texts. */
export interface ListRules {
  source: OptionSource
  /** For the source "own". */
  options: string[]
  /** The name of the code list. */
  codes: string
  /** The key of the client's own data. */
  clientKey: string
  functionElement: number | null
  areaElement: number | null
  remembers: boolean
  /** The option that starts with this text is chosen at first. */
  startsWith: string
  /** The same for each visit type. */
  byVisitType: Record<string, string>
}

export type ListParameters = Pick<ServiceElementRecord, 'minValue' | 'defaultValue'>

const splitOptions = (text: string) =>
  text
    .split(',')
    .map((option) => option.trim())
    .filter(Boolean)

export function readListRules(parameters: ListParameters): ListRules {
  const flags = new ListFlags(parameters)
  const options = String(parameters.minValue ?? '')
  const clientKey = flags.valueOf('inClientCustomData')
  const source = clientKey !== undefined ? 'client' : flags.has('inResources') ? 'codes' : 'own'
  return {
    source,
    options: source === 'own' ? splitOptions(options) : [],
    codes: source === 'codes' ? options : '',
    clientKey: clientKey ?? '',
    functionElement: Number(flags.valueOf('functionElemId')) || null,
    areaElement: Number(flags.valueOf('areaElemId')) || null,
    remembers: flags.has('rememberMe'),
    startsWith: flags.valueOf('defaultStartsWith') ?? '',
    byVisitType: flags.startsByVisitType,
  }
}

/** Removes the characters that separate values. */
const plain = (text: string) => text.replace(/[,;]/g, ' ').trim()
/** The same for the value of a flag, which ends at an equals sign. */
const plainValue = (text: string) => plain(text.replaceAll('=', ' '))

export function writeListRules(rules: ListRules): ListParameters {
  const { source, byVisitType } = rules
  const map = Object.entries(byVisitType)
    .map(([id, start]) => [id, plainValue(start)])
    .filter(([, start]) => start)
  const flags = [
    source === 'codes' && 'inResources',
    source === 'client' && `inClientCustomData=${plainValue(rules.clientKey)}`,
    source === 'client' && rules.functionElement && `functionElemId=${rules.functionElement}`,
    source === 'client' && rules.areaElement && `areaElemId=${rules.areaElement}`,
    rules.remembers && 'rememberMe',
    plainValue(rules.startsWith) && `defaultStartsWith=${plainValue(rules.startsWith)}`,
    map.length > 0 && `visitTypeMap=${JSON.stringify(Object.fromEntries(map)).replaceAll(',', ';')}`,
  ].filter(Boolean)
  const minValue = {
    own: rules.options.map(plain).filter(Boolean).join(','),
    codes: plain(rules.codes),
    client: '',
  }
  return { minValue: minValue[source] || null, defaultValue: flags.join(',') || null }
}
