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
    'show work shift calendar': { en: 'Show work shift calendar', fi: 'Näytä työvuorokalenteri' },
    'add absence': { en: 'Add absence', fi: 'Lisää poissaolo' },
    'show calendar': { en: 'Calendar', fi: 'Kalenteri' },
  },
  workshifts: {
    'recurring workshift cannot be edited here': {
      en: 'Recurring work shift cannot be edited here.',
      fi: 'Toistuvaa työvuoroa ei voi muokata tässä.',
    },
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
