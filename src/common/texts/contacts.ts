import type { Texts } from './types'

export default {
  contacts: { en: 'Contacts', fi: 'Yhteyshenkilöt' },
  'you have no access to any client': {
    en: 'You have no access to any client. Please contact the care manager for more information.',
    fi: 'Sinulla ei ole oikeutta yhdenkään asiakkaan tietoihin. Pyydä lisätietoja hoidosta vastaavalta esihenkilöltä.',
  },
  'no longer a contact': {
    en: 'You can’t open that page: you are no longer a contact of that client.',
    fi: 'Et ole enää sen asiakkaan yhteyshenkilö, jonka sivua halusit katsoa.',
  },
  RELATIVE: { en: 'Next of Kin', fi: 'Lähiomainen' },
  GUARDIAN: { en: 'Guardian', fi: 'Edunvalvoja' },
  CAREGIVER: { en: 'Caregiver', fi: 'Omaishoitaja' },
  ADVOCATE: { en: 'Advocate', fi: 'Asiamies' },
  DISTRICT_NURSE: { en: 'PHN (IR) / District nurse (UK)', fi: 'Kotisairaanhoitaja' },
  POWER_OF_ATTORNEY: { en: 'Power of attorney', fi: 'Edunvalvontavaltuutettu' },
  GP: { en: 'GP', fi: 'Omalääkäri' },
  LIVING_WITH: { en: 'Living with', fi: 'Asuu samassa taloudessa' },
  MULTIDISCIPLINARY_TEAM: { en: 'Multidisciplinary team', fi: 'Moniammatillinen työryhmä' },
  SOCIAL_WORKER: { en: 'Social worker', fi: 'Sosiaalityöntekijä' },
  HEALTH_CENTRE: { en: 'H/Centre', fi: 'Terveysasema' },
  HOMECARE_CASE_MANAGER: { en: 'Homecare case manager', fi: 'Kotihoidon palveluohjaaja' },
  DISCHARGE_COORDINATOR: { en: 'Discharge coordinator', fi: 'Kotiutuskoordinaattori' },
  OTHER: { en: 'Other', fi: 'Muu' },
} satisfies Texts
