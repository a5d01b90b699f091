import Papa from 'papaparse'
import { startTimer } from './clock'
import { TIME_MINUTE } from './constants'
import { inFinland } from './properties'

export type CsvValue = string | number | null | undefined

/** A spreadsheet would run such a text as a formula; signed numbers and phone numbers stay as they are. */
const formula = /^(?:[=@\t\r\n]|[+-](?!\d[\d .,/()-]*$))/

/** A table as a text that spreadsheets of the organisation's country open with the right letters, columns and numbers. */
export function writeCsv(rows: readonly (readonly CsvValue[])[]) {
  const finnish = inFinland()
  const cells = rows.map((row) =>
    row.map((value) => (typeof value === 'number' && finnish ? String(value).replace('.', ',') : value)),
  )
  // Some spreadsheets part a line at commas and semicolons alike: 15,6 would fill two columns.
  const quotes = (value: unknown) => /[,;\t]/.test(String(value))
  // Without the byte mark spreadsheets break every letter outside of English.
  return `\uFEFF${Papa.unparse(cells, { delimiter: finnish ? ';' : ',', escapeFormulae: formula, quotes })}`
}

/** Hands a table to the user as a file; its name comes without ending. */
export function saveCsv(name: string, rows: readonly (readonly CsvValue[])[]) {
  const address = URL.createObjectURL(new Blob([writeCsv(rows)], { type: 'text/csv;charset=utf-8' }))
  const link = document.createElement('a')
  link.href = address
  link.download = `${name}.csv`
  link.click()
  // The browser may only now begin to read it.
  startTimer(() => URL.revokeObjectURL(address), TIME_MINUTE)
}

function decode(bytes: Uint8Array) {
  const [first, second] = bytes
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    // Older spreadsheets write the letters of Western Europe in a byte each.
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/**
 * The lines of a file, empty ones too, so that their places are those of the spreadsheet; null for a file that holds no such
 * table, or a quotation mark that nothing closes: all below it would be lost.
 */
export function readCsv(bytes: Uint8Array): string[][] | null {
  const text = decode(bytes)
  if (text.includes('\0')) return null
  const { data, errors } = Papa.parse<string[]>(text)
  if (errors.some(({ type }) => type === 'Quotes')) return null
  return data.map((row) =>
    row.map((cell) => (cell.startsWith("'") && formula.test(cell.slice(1)) ? cell.slice(1) : cell).trim()),
  )
}
