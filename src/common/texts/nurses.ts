import type { Texts } from './types'

export default {
  nurse: { en: 'Carer', fi: 'Hoitaja' },
  'active nurses': { en: 'Active carers', fi: 'Nykyiset hoitajat' },
  'inactive nurses': { en: 'Archived carers', fi: 'Arkistoidut hoitajat' },
  additionalUsers: { en: 'Additional carers', fi: 'Lisähoitajat' },
  certifications: {
    'required certification': { en: 'Required compliances', fi: 'Vaaditut pätevyydet' },
  },
  'completed work hours': { en: 'Completed hours', fi: 'Tehdyt tunnit' },
  homeAddress: { en: 'Home address', fi: 'Kotiosoite' },
} satisfies Texts
