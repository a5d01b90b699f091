import Papa from 'papaparse'
import { startTimer } from './clock'
import { TIME_MINUTE } from './constants'
import { inFinland } from './properties'

export type CsvValue = string | number | null | undefined

/** A text that a spreadsheet would run as a formula. Signed numbers and phone numbers with spaces don't match. */
const formula = /^(?:[=@\t\r\n]|[+-](?!\d[\d .,()]*$))/

/** Writes a table as CSV, with the letters, columns and numbers that spreadsheets in the country expect. */
export function writeCsv(rows: readonly (readonly CsvValue[])[]) {
  const finnish = inFinland()
  const cells = rows.map((row) =>
    row.map((value) => (typeof value === 'number' && finnish ? String(value).replace('.', ',') : value)),
  )
  // Some spreadsheets split a line at both commas and semicolons: 15,6 would fill two columns.
  const quotes = (value: unknown) => /[,;\t]/.test(String(value))
  // Without the byte order mark, spreadsheets garble every non-English letter.
  return `\uFEFF${Papa.unparse(cells, { delimiter: finnish ? ';' : ',', escapeFormulae: formula, quotes })}`
}

/** Downloads a table as a file. Pass its name without the extension. */
export function saveCsv(name: string, rows: readonly (readonly CsvValue[])[]) {
  const address = URL.createObjectURL(new Blob([writeCsv(rows)], { type: 'text/csv;charset=utf-8' }))
  const link = document.createElement('a')
  link.href = address
  link.download = `${name}.csv`
  link.click()
  // The browser may only start to read it now.
  startTimer(() => URL.revokeObjectURL(address), TIME_MINUTE)
}

function decode(bytes: Uint8Array) {
  const [first, second] = bytes
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    // Older spreadsheets write Western European letters as single bytes.
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/**
 * Reads the rows of a file, including empty ones, so that row numbers match the spreadsheet. Returns null if the file
 * isn't a table, or if a quotation mark is never closed: everything after it would be lost.
 */
export function readCsv(bytes: Uint8Array): string[][] | null {
  const text = decode(bytes)
  if (text.includes('\0')) return null
  // Spreadsheets put other spaces into long numbers. They look the same, but no phone number may have them.
  const { data, errors } = Papa.parse<string[]>(text.replace(/[\u00a0\u202f]/g, ' '))
  if (errors.some(({ type }) => type === 'Quotes')) return null
  return data.map((row) =>
    row.map((cell) => (cell.startsWith("'") && formula.test(cell.slice(1)) ? cell.slice(1) : cell).trim()),
  )
}
