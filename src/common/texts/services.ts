import type { Texts } from './types'

export default {
  services: { en: 'Services', fi: 'Palvelut' },
  service: { en: 'Service', fi: 'Palvelu' },
  'add service': { en: 'Add service', fi: 'Lisää palvelu' },
  'medicine warning': {
    en: 'The medication list is visible for every visit and all carers. A medicine given earlier in the day does not show as given in this list. Given medicines can be seen in the client diary.',
    fi: 'Lääkelista näkyy jokaisella käynnillä ja kaikille hoitajille. Aiemmin samana päivänä annettu lääke ei näy tässä listassa annettuna. Annetut lääkkeet näkyvät asiakkaan päiväkirjassa.',
  },
  elements: {
    uiTypeCheckbox: { en: 'Checkbox', fi: 'Valintaruutu' },
    uiTypeTextField: { en: 'Text field', fi: 'Tekstikenttä' },
    uiTypeList: { en: 'Selection', fi: 'Valinta' },
    uiTypeNumber: { en: 'Measurement', fi: 'Mittaus' },
    uiTypeImage: { en: 'Photo', fi: 'Valokuva' },
    uiTypeEmail: { en: 'Email', fi: 'Sähköposti' },
    uiTypeStatus: { en: 'Service status information', fi: 'Palvelun tilatieto' },
    uiTypeSignature: { en: 'Digital signature', fi: 'Sähköinen allekirjoitus' },
    uiTypeMedicinelist: { en: 'Medicine list', fi: 'Lääkelista' },
    'number became bound': {
      en: '__name__: __typed__ became __stored__. Please check.',
      fi: '__name__: __typed__ muuttui arvoksi __stored__. Tarkista.',
    },
    'email in browser': {
      en: 'This message can be written in a browser only.',
      fi: 'Tämän viestin voi kirjoittaa vain selaimessa.',
    },
  },
} satisfies Texts
