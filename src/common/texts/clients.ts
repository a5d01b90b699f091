import type { Texts } from './types'

export default {
  client: { en: 'Client', fi: 'Asiakas' },
  'type in a search term': { en: 'Type in a search term', fi: 'Kirjoita hakusana' },
  searching: { en: 'Searching...', fi: 'Haetaan...' },
  'no results': { en: 'No results', fi: 'Ei tuloksia' },
  birthday: {
    'birthday is today': { en: '__ordinal__ birthday is today!', fi: '__age__v-syntymäpäivä on tänään!' },
    'birthday in days': {
      en: '__firstnames__ turns __age__ in __days__ days',
      fi: '__firstnames__ täyttää __age__ vuotta __days__ päivän kuluttua',
    },
    'birthday is not set': { en: 'Birthday is not in system', fi: 'Syntymäpäivä ei ole järjestelmässä' },
  },
  accommodation: {
    type: {
      SINGLE: { en: 'Single-storey house', fi: 'Yksikerroksinen talo' },
      TWO_STOREY: { en: 'Two-storey house', fi: 'Kaksikerroksinen talo' },
      TERRACED: { en: 'Terraced house', fi: 'Rivitalo' },
      TERRACED_TWO_STOREY: { en: 'Two-storey terraced house', fi: 'Kaksikerroksinen rivitalo' },
      APARTMENT: { en: 'Apartment', fi: 'Kerrostaloasunto' },
      FLAT: { en: 'Flat', fi: 'Huoneisto' },
      SEMI_DETACHED: { en: 'Semi-detached house', fi: 'Paritalo' },
      BUNGALOW: { en: 'Bungalow', fi: 'Bungalow' },
      SHELTERED: { en: 'Sheltered housing', fi: 'Palveluasunto' },
      ASSISTED: { en: 'Assisted living', fi: 'Yhteisöllinen asuminen' },
      SENIOR: { en: 'Senior housing', fi: 'Senioriasunto' },
    },
  },
  medicines: {
    morning: { en: '6am - 9am', fi: 'klo 6–9' },
    am: { en: '9am - 12pm', fi: 'klo 9–12' },
    pm: { en: 'Afternoon', fi: 'Iltapäivä' },
    evening: { en: 'Evening', fi: 'Ilta' },
    night: { en: 'Bed', fi: 'Yö' },
  },
  risks: {
    level: { en: 'Level', fi: 'Taso' },
  },
  serviceInformation: {
    'service end after start': {
      en: 'Service must end after service start',
      fi: 'Palvelun on päätyttävä alkamisen jälkeen',
    },
  },
  tabs: {
    risks: { en: 'Risks', fi: 'Riskit' },
  },
} satisfies Texts
