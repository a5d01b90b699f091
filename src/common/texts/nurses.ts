import type { Texts } from './types'

export default {
  nurse: { en: 'Carer', fi: 'Hoitaja' },
  additionalUsers: { en: 'Additional carers', fi: 'Lisähoitajat' },
  certifications: {
    'required certification': { en: 'Required compliances', fi: 'Vaaditut pätevyydet' },
  },
  'completed work hours': { en: 'Completed hours', fi: 'Tehdyt tunnit' },
  homeAddress: { en: 'Home address', fi: 'Kotiosoite' },
} satisfies Texts
