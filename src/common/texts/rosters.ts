import type { Texts } from './types'

/** The printed sheets of a day, one for each carer. */
export default {
  title: { en: 'Visit roster', fi: 'Käyntilista' },
  'nobody has visits': {
    en: 'No carers have visits on this day.',
    fi: 'Hoitajilla ei ole käyntejä tänä päivänä.',
  },
  printed: { en: 'Printed __time__', fi: 'Tulostettu __time__' },
  time: { en: 'Time', fi: 'Aika' },
  'client and address': { en: 'Client and address', fi: 'Asiakas ja osoite' },
  'services and instructions': { en: 'Services and instructions', fi: 'Palvelut ja ohjeet' },
  'client of another team': { en: 'Client of another team', fi: 'Toisen tiimin asiakas' },
  'other carers': { en: 'With: __names__', fi: 'Toinen hoitaja: __names__' },
  cancelled: { en: 'Cancelled', fi: 'Peruttu' },
  'client is absent': { en: 'The client is absent', fi: 'Asiakas on poissa' },
} satisfies Texts
