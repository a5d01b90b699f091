import { expect, it } from 'vitest'
import { readCsv, writeCsv } from './csv'
import { setTenantSettings } from './tenantSettings.fixture'

const bytes = (text: string) => new TextEncoder().encode(text)

it.each([
  ['FI', ['Äyräs; Öö', 1.5, -2, null], '\uFEFF"Äyräs; Öö";"1,5";-2;'],
  ['IE', ['Byrne, Seán; Cork', 1.5, -2, undefined], '\uFEFF"Byrne, Seán; Cork",1.5,-2,'],
])('writes a file that a spreadsheet in %s opens with the right columns', (country, row, text) => {
  setTenantSettings({ country })
  expect(writeCsv([row])).toBe(text)
})

it.each([
  ['=HYPERLINK("http://x")', true],
  ['@SUM(A1)', true],
  ['-2+cmd', true],
  ['\t=1', true],
  ['- no sugar', true],
  ['+353-87-1000000', true],
  ['+353 87 100 0000', false],
  ['-12,5', false],
  ["O'Brien", false],
])('keeps a spreadsheet from running %j, and reads it back unchanged', (text, isGuarded) => {
  setTenantSettings({ country: 'IE' })
  const written = writeCsv([['Notes'], [text]])
  expect(written.includes(`'${text[0]}`)).toBe(isGuarded)
  expect(readCsv(bytes(written))).toEqual([['Notes'], [text.trim()]])
})

it.each([
  ['UTF-8 with its mark', bytes('\uFEFFNimi;Äyräs')],
  ['an older spreadsheet', Uint8Array.from('Nimi;\xC4yr\xE4s', (letter) => letter.charCodeAt(0))],
  ['UTF-16', new Uint8Array(Uint16Array.from('\uFEFFNimi\tÄyräs', (letter) => letter.charCodeAt(0)).buffer)],
])('reads the letters and columns of %s', (_, file) => {
  expect(readCsv(file)).toEqual([['Nimi', 'Äyräs']])
})

it('reads the spaces that spreadsheets put into long numbers as usual ones', () => {
  expect(readCsv(bytes('Puhelin;Nimi\n401\u00a0234\u202f567;Matti'))).toEqual([
    ['Puhelin', 'Nimi'],
    ['401 234 567', 'Matti'],
  ])
})

it.each([
  ['a workbook', 'PK\x03\x04\0\0'],
  ['a quotation mark that nothing closes', 'Name,Town\r\n"Byrne,Galway\r\nWalsh,Sligo'],
])('reads nothing rather than only a part: %s', (_, text) => expect(readCsv(bytes(text))).toBeNull())
