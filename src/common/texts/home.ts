import type { Texts } from './types'

export default {
  metrics: { en: 'Business metrics', fi: 'Tunnusluvut' },
  volume: { en: 'Volume', fi: 'Käyntitunnit' },
  'planned volume': { en: 'Planned', fi: 'Suunnitellut' },
  'actual volume': { en: 'Actual', fi: 'Toteutuneet' },
  'unassigned volume': { en: 'Unassigned', fi: 'Vailla hoitajaa' },
  'cancelled volume': { en: 'Cancelled', fi: 'Perutut' },
  'absences volume': { en: 'Absences', fi: 'Poissaolot' },
  'face time': { en: 'Carer efficiency', fi: 'Välitön työaika' },
  'planned face time': { en: 'Planned efficiency', fi: 'Suunniteltu välitön työaika' },
  'actual face time': { en: 'Actual efficiency', fi: 'Toteutunut välitön työaika' },
  'working today': { en: 'Working today', fi: 'Tänään töissä' },
  'first steps': {
    title: { en: 'Getting started', fi: 'Näin pääset alkuun' },
    settings: { en: 'Organisation settings', fi: 'Organisaation asetukset' },
    products: { en: 'Products and prices', fi: 'Tuotteet ja hinnat' },
    teams: { en: 'Teams', fi: 'Tiimit' },
    carers: { en: 'Carers', fi: 'Hoitajat' },
    clients: { en: 'Clients', fi: 'Asiakkaat' },
    'from file': {
      en: 'You can also import carers and clients from a file:',
      fi: 'Hoitajat ja asiakkaat voi myös tuoda tiedostosta:',
    },
  },
  'no carers working': { en: 'No carers at work', fi: 'Ei hoitajia töissä' },
  'carers on map': { en: 'Carers on the map', fi: 'Hoitajat kartalla' },
  'carers at one place': { en: '__count__ carers', fi: '__count__ hoitajaa' },
  'locate carers on map': { en: 'Locate carers on map', fi: 'Näytä hoitajat kartalla' },
  'no carers working map label': {
    en: 'Working carers will appear here 👍',
    fi: 'Työssä olevat hoitajat näkyvät täällä 👍',
  },
} satisfies Texts
