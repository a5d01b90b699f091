import type { Texts } from './types'

/** Import and export of files. */
export default {
  'what to import': {
    en: 'The first line of the file must name the columns. People who are already in the system, with the same name and date of birth, are skipped.',
    fi: 'Tiedoston ensimmäisellä rivillä ovat sarakkeiden nimet. Henkilö ohitetaan, jos järjestelmässä on jo samanniminen, jolla on sama syntymäaika.',
  },
  'choose file': { en: 'Choose a CSV file', fi: 'Valitse CSV-tiedosto' },
  'empty file': { en: 'Download an empty template', fi: 'Tyhjä tiedosto sarakkeineen' },
  'not readable': {
    en: 'This file can’t be read. Save the table as CSV and choose it again.',
    fi: 'Tiedostoa ei voi lukea. Tallenna taulukko CSV-muodossa ja valitse se uudelleen.',
  },
  'month first': {
    en: 'Some dates in the file have the month first: __date__. Change them to yyyy-mm-dd, save the file and choose it again.',
    fi: 'Tiedostossa on päivämääriä, joissa kuukausi on ensin: __date__. Muuta päivämääräsarakkeet muotoon vvvv-kk-pp ja tallenna tiedosto uudelleen.',
  },
  'no lines': { en: 'There are no people in this file.', fi: 'Tiedostossa ei ole henkilöitä.' },
  'too many lines': {
    en: 'You can import up to __count__ people at a time. Split the file into smaller ones.',
    fi: 'Kerralla voi tuoda enintään __count__ henkilöä. Jaa tiedosto osiin.',
  },
  'columns missing': {
    en: 'Columns missing from the file: __columns__',
    fi: 'Tiedostosta puuttuu sarakkeita: __columns__',
  },
  'columns repeated': {
    en: 'The file has more than one column for: __columns__. Keep one of each, then choose the file again.',
    fi: 'Tiedostossa on useampi kuin yksi sarake: __columns__. Jätä kustakin yksi ja valitse tiedosto uudelleen.',
  },
  'columns left out': {
    en: 'These columns won’t be imported: __columns__',
    fi: 'Näitä sarakkeita ei tuoda: __columns__',
  },
  line: { en: 'Line', fi: 'Rivi' },
  state: { en: 'State', fi: 'Tila' },
  remarks: { en: 'Notes', fi: 'Huomautukset' },
  states: {
    NEW: { en: 'New', fi: 'Uusi' },
    KNOWN: { en: 'Already added', fi: 'Jo järjestelmässä' },
    REFUSED: { en: 'Error', fi: 'Virheellinen' },
  },
  'read as': { en: '__label__: __from__ → __to__', fi: '__label__: __from__ → __to__' },
  'not there yet': { en: 'Not in the system: __value__', fi: 'Puuttuu järjestelmästä: __value__' },
  'no heading': {
    en: 'This column has no heading: __value__',
    fi: 'Sarakkeella ei ole otsikkoa: __value__',
  },
  'not valid': { en: 'Not valid: __value__', fi: 'Ei kelpaa: __value__' },
  'wrong lines_one': {
    en: '1 line has an error, so nothing can be imported yet. Fix it in the file, then choose the file again.',
    fi: '1 rivi on virheellinen, joten mitään ei tuoda. Korjaa rivi tiedostossa ja valitse tiedosto uudelleen.',
  },
  'wrong lines_other': {
    en: '__count__ lines have errors, so nothing can be imported yet. Fix them in the file, then choose the file again.',
    fi: '__count__ riviä on virheellisiä, joten mitään ei tuoda. Korjaa rivit tiedostossa ja valitse tiedosto uudelleen.',
  },
  'may be known': { en: 'Someone already has this name', fi: 'Samanniminen on jo järjestelmässä' },
  'may be twice_one': {
    en: '1 new person has the same name as someone already in the system, but a date of birth is missing. Check that they are not the same person.',
    fi: '1 uusi henkilö on samanniminen kuin joku järjestelmässä, ja syntymäaika puuttuu. Tarkista, ettei ketään tuoda kahdesti.',
  },
  'may be twice_other': {
    en: '__count__ new people have the same name as someone already in the system, but dates of birth are missing. Check that nobody is added twice.',
    fi: '__count__ uutta henkilöä on samannimisiä kuin joku järjestelmässä, ja syntymäaikoja puuttuu. Tarkista, ettei ketään tuoda kahdesti.',
  },
  'all known': {
    en: 'Everyone in this file is already in the system.',
    fi: 'Kaikki ovat jo järjestelmässä.',
  },
  'import clients_one': { en: 'Import 1 client', fi: 'Tuo 1 asiakas' },
  'import clients_other': { en: 'Import __count__ clients', fi: 'Tuo __count__ asiakasta' },
  'import carers_one': { en: 'Import 1 carer', fi: 'Tuo 1 hoitaja' },
  'import carers_other': { en: 'Import __count__ carers', fi: 'Tuo __count__ hoitajaa' },
  'clients imported_one': { en: '1 client was imported.', fi: '1 asiakas tuotu.' },
  'clients imported_other': { en: '__count__ clients were imported.', fi: '__count__ asiakasta tuotu.' },
  'carers imported_one': {
    en: '1 carer was imported. They need a PIN to log in: set it in their details.',
    fi: '1 hoitaja tuotu. Hoitaja tarvitsee kirjautumiseen PIN-koodin: anna se hoitajan tiedoissa.',
  },
  'carers imported_other': {
    en: '__count__ carers were imported. They need a PIN to log in: set it in each carer’s details.',
    fi: '__count__ hoitajaa tuotu. Hoitajat tarvitsevat kirjautumiseen PIN-koodin: anna se kunkin hoitajan tiedoissa.',
  },
  'not on the map_one': {
    en: '1 address was not found on the map. Set its location in the person’s details.',
    fi: '1 osoitetta ei löytynyt kartalta. Merkitse paikka henkilön tiedoissa.',
  },
  'not on the map_other': {
    en: '__count__ addresses were not found on the map. Set their locations in each person’s details.',
    fi: '__count__ osoitetta ei löytynyt kartalta. Merkitse paikat henkilöiden tiedoissa.',
  },
  'with former clients': { en: 'Include former clients', fi: 'Myös entiset asiakkaat' },
  'with former carers': { en: 'Include former carers', fi: 'Myös entiset hoitajat' },
  'download clients': { en: 'Download clients', fi: 'Lataa asiakkaat' },
  'download carers': { en: 'Download carers', fi: 'Lataa hoitajat' },
  'shift planner': { en: 'Work shifts for the shift planner', fi: 'Työvuorot työvuorosuunnitteluun' },
  'what shifts': {
    en: 'The work shifts that carers have reported, as a CSV file.',
    fi: 'Hoitajien kirjaamat työvuorot CSV-tiedostona.',
  },
  shift: {
    day: { en: 'Day', fi: 'Päivä' },
    'planned start': { en: 'Planned start', fi: 'Suunniteltu alku' },
    'planned end': { en: 'Planned end', fi: 'Suunniteltu loppu' },
    'reported start': { en: 'Reported start', fi: 'Kirjattu alku' },
    'reported end': { en: 'Reported end', fi: 'Kirjattu loppu' },
  },
  'no shifts': {
    en: 'No work shifts have been reported for these days.',
    fi: 'Näiltä päiviltä ei ole kirjattu työvuoroja.',
  },
  'download shifts': { en: 'Download work shifts', fi: 'Lataa työvuorot' },
  'shifts downloaded_one': {
    en: 'Downloaded 1 work shift.',
    fi: 'Tiedostossa on 1 työvuoro.',
  },
  'shifts downloaded_other': {
    en: 'Downloaded __count__ work shifts.',
    fi: 'Tiedostossa on __count__ työvuoroa.',
  },
  'shifts not reported_one': {
    en: '1 work shift on these days has not been reported yet, so it is not in the file.',
    fi: '1 työvuoro on näiltä päiviltä vielä kirjaamatta, eikä se ole tiedostossa.',
  },
  'shifts not reported_other': {
    en: '__count__ work shifts on these days have not been reported yet, so they are not in the file.',
    fi: '__count__ työvuoroa on näiltä päiviltä vielä kirjaamatta, eivätkä ne ole tiedostossa.',
  },
} satisfies Texts
