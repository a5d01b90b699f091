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
  actions: {
    'add workshift': { en: 'Add work shift', fi: 'Lisää työvuoro' },
    'edit workshift': { en: 'Edit work shift', fi: 'Muokkaa työvuoroa' },
    'add absence': { en: 'Add absence', fi: 'Lisää poissaolo' },
    'show calendar': { en: 'Calendar', fi: 'Kalenteri' },
  },
  'travel methods': {
    travelMethod: { en: 'Travel method', fi: 'Kulkutapa' },
    UNSPECIFIED: { en: 'Car (default)', fi: 'Auto (oletus)' },
    CAR: { en: 'Car', fi: 'Auto' },
    BICYCLE: { en: 'Bicycle', fi: 'Polkupyörä' },
    WALKING: { en: 'Walking', fi: 'Kävely' },
  },
  service: { 'start location': { en: 'Start location', fi: 'Lähtöpaikka' } },
} satisfies Texts
