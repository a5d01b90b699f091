import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import { ApiUrls } from '../../common/ApiUrls'
import { readCsv } from '../../common/csv'
import { refusalText } from '../../common/errors'
import { request, RequestError } from '../../common/http'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { ImportAnswer } from '../../model/user/ImportAnswer'
import { findPlaces } from './findPlaces'
import { loadNames } from './personColumns'
import { readPeople, type FileLine, type PeopleKind } from './readPeople'

type State = ImportAnswer['state']

export interface ImportLine extends FileLine {
  state: State
  mayBeKnown?: boolean
}

/** The back end reads no more at once. */
const mostLines = 5000

/** Imports people from a file: checks and shows them first, then stores them. */
export class PeopleImport {
  kind: PeopleKind = 'clients'
  fileName = ''
  /** Why nobody in the file can be imported. */
  problem: string | null = null
  leftOut: string[] = []
  lines: ImportLine[] = []
  /** How many people have been stored. */
  stored: number | null = null
  /** How many of those stored have an address that wasn't found on the map. */
  withoutPlace = 0

  constructor() {
    makeAutoObservable(this, { lines: observableRef, leftOut: observableRef })
  }

  setKind(kind: PeopleKind) {
    this.kind = kind
    this.#show('', null)
  }

  count(state: State) {
    return this.lines.filter((line) => line.state === state).length
  }

  /** How many people may already be in the system, which only the user can tell. */
  get doubtful() {
    return this.lines.filter(({ mayBeKnown }) => mayBeKnown).length
  }

  async choose(file: File) {
    const { kind } = this
    this.#show(file.name, null)
    const rows = readCsv(new Uint8Array(await file.arrayBuffer()))
    if (!rows) return this.#show(file.name, t('interfaces.not readable'))
    await loadNames()
    const { missing, repeated, monthFirst, leftOut, lines } = readPeople(kind, rows)
    if (missing.length)
      return this.#show(file.name, t('interfaces.columns missing', { columns: missing.join(', ') }))
    if (repeated.length)
      return this.#show(file.name, t('interfaces.columns repeated', { columns: repeated.join(', ') }))
    if (monthFirst) return this.#show(file.name, t('interfaces.month first', { date: monthFirst }))
    if (!lines.length) return this.#show(file.name, t('interfaces.no lines'))
    if (lines.length > mostLines)
      return this.#show(file.name, t('interfaces.too many lines', { count: mostLines }))
    const checked = await ask(kind, lines, true)
    if (kind === this.kind) this.#show(file.name, null, checked, leftOut)
  }

  /** Stores all new people or none, because a colleague may have taken a username since the check. */
  async store() {
    const { kind, lines, fileName } = this
    const newOnes = lines.filter(({ state }) => state === 'NEW')
    const withoutPlace = await findPlaces(newOnes.map(({ person }) => person))
    const answered = await ask(kind, lines, false)
      .catch((error: unknown) => {
        const answers = error instanceof RequestError ? error.responseJSON?.data : null
        if (!Array.isArray(answers)) throw error
        return withAnswers(lines, answers as ImportAnswer[])
      })
      .finally(() => outdateLists(kind))
    const stored = answered.filter(({ state }) => state === 'NEW').length
    // If an earlier answer was lost, everybody is already known at the second try.
    if (!stored || answered.some(({ state }) => state === 'REFUSED'))
      return this.#show(fileName, null, answered, this.leftOut)
    this.#show(fileName, null)
    runInAction(() => Object.assign(this, { stored, withoutPlace }))
  }

  #show(fileName: string, problem: string | null, lines: ImportLine[] = [], leftOut: string[] = []) {
    runInAction(() => Object.assign(this, { fileName, problem, lines, leftOut, stored: null }))
  }
}

/** Has the lists loaded again. People may be stored even if the answer was lost, and teams list their people too. */
function outdateLists(kind: PeopleKind) {
  const list = kind === 'clients' ? vl.clientCollection : vl.nurseCollection
  list?.markFetchingRequired()
  vl.teamCollection?.markFetchingRequired()
}

function withAnswers(lines: FileLine[], answers: ImportAnswer[]): ImportLine[] {
  return lines.map((line, place) => {
    const { state, errors = {}, mayBeKnown } = answers[place]!
    return {
      ...line,
      state,
      mayBeKnown,
      errors: Object.entries(errors).map(([code, reason]) => refusalText(code, reason)),
    }
  })
}

/** Sends only the lines that could be read. The others are already refused. */
async function ask(kind: PeopleKind, lines: FileLine[], checkOnly: boolean): Promise<ImportLine[]> {
  const readable = lines.filter(({ errors }) => !errors.length)
  const path = kind === 'clients' ? ApiUrls.API_V1_IMPORT_CLIENTS : ApiUrls.API_V1_IMPORT_NURSES
  const { data } = await request<ImportAnswer[]>(`${path}${checkOnly ? '?checkOnly=true' : ''}`, {
    method: 'POST',
    json: readable.map(({ person }) => person.toJSON()),
    isNew: !checkOnly,
  })
  const answered = new Map(withAnswers(readable, data).map((line) => [line.number, line]))
  return lines.map((line) => answered.get(line.number) ?? { ...line, state: 'REFUSED' })
}
