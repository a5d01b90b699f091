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

const parts = (text: unknown) =>
  String(text ?? '')
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)

export function readListRules({ minValue, defaultValue }: ListParameters): ListRules {
  const flags = new Map(
    parts(defaultValue).map((flag) => {
      const [name, ...value] = flag.split('=')
      return [name!.trim(), value.join('=').trim()]
    }),
  )
  const source = flags.has('inClientCustomData') ? 'client' : flags.has('inResources') ? 'codes' : 'own'
  return {
    source,
    options: source === 'own' ? parts(minValue) : [],
    codes: source === 'codes' ? String(minValue ?? '') : '',
    clientKey: flags.get('inClientCustomData') ?? '',
    functionElement: Number(flags.get('functionElemId')) || null,
    areaElement: Number(flags.get('areaElemId')) || null,
    remembers: flags.has('rememberMe'),
    startsWith: flags.get('defaultStartsWith') ?? '',
    byVisitType: readMap(flags.get('visitTypeMap')),
  }
}

/** Commas separate the flags, so the map has semicolons instead. */
function readMap(text: string | undefined): Record<string, string> {
  try {
    return text ? (JSON.parse(text.replaceAll(';', ',')) as Record<string, string>) : {}
  } catch {
    return {}
  }
}

/** Removes the characters that separate values. */
const plain = (text: string) => text.replace(/[,;]/g, ' ').trim()

export function writeListRules(rules: ListRules): ListParameters {
  const { source, byVisitType } = rules
  const map = Object.entries(byVisitType).flatMap(([id, start]) => (plain(start) ? [[id, plain(start)]] : []))
  const flags = [
    source === 'codes' && 'inResources',
    source === 'client' && `inClientCustomData=${plain(rules.clientKey)}`,
    source === 'client' && rules.functionElement && `functionElemId=${rules.functionElement}`,
    source === 'client' && rules.areaElement && `areaElemId=${rules.areaElement}`,
    rules.remembers && 'rememberMe',
    plain(rules.startsWith) && `defaultStartsWith=${plain(rules.startsWith)}`,
    map.length > 0 && `visitTypeMap=${JSON.stringify(Object.fromEntries(map)).replaceAll(',', ';')}`,
  ].filter(Boolean)
  const minValue = {
    own: rules.options.map(plain).filter(Boolean).join(','),
    codes: plain(rules.codes),
    client: '',
  }
  return { minValue: minValue[source] || null, defaultValue: flags.join(',') || null }
}
