import type { Texts } from './types'

export default {
  'do you want to leave page': { en: 'Do you want to leave page?', fi: 'Haluatko poistua sivulta?' },
  'you have unsaved changes to this page': {
    en: 'You have unsaved changes',
    fi: 'Sinulla on tallentamattomia muutoksia',
  },
  'leave without saving': { en: 'Leave without saving', fi: 'Poistu tallentamatta' },
  changed: { en: 'changed', fi: 'muutettu' },
  'unsaved changes_one': { en: '1 unsaved change', fi: '1 tallentamaton muutos' },
  'unsaved changes_other': { en: '__count__ unsaved changes', fi: '__count__ tallentamatonta muutosta' },
  'colleague changed': {
    en: 'A colleague has changed this meanwhile:',
    fi: 'Kollega on sillä välin muuttanut tämän:',
  },
  'colleague deleted': {
    en: 'A colleague has deleted this meanwhile.',
    fi: 'Kollega on sillä välin poistanut tämän.',
  },
  'keep mine': { en: 'Keep mine', fi: 'Pidä omani' },
  'take theirs': { en: 'Take theirs', fi: 'Ota kollegan' },
  'choose between changes': {
    en: 'A colleague has changed the same. Choose which counts:',
    fi: 'Kollega on muuttanut samaa kohtaa. Valitse, kumpi jää voimaan:',
  },
  continue: { en: 'Continue', fi: 'Jatka' },
  select: { en: '-- Select --', fi: '-- Valitse --' },
  'select one': { en: '-- Select one --', fi: '-- Valitse yksi --' },
  addressPostalCode: { en: 'Post code', fi: 'Postinumero', ie: 'Post code / Eircode' },
  schedule: {
    'visit type': { en: 'Product', fi: 'Tuote' },
    description: { en: 'Visit instructions', fi: 'Käynnin ohjeet' },
    starts: { en: 'Starts', fi: 'Alkaa' },
    duration: { en: 'Duration', fi: 'Kesto' },
    'flexible start': { en: 'Flexible start', fi: 'Joustava alku' },
    'invoice contact': { en: 'Invoice contact', fi: 'Laskutusyhteystieto' },
    'required users': { en: 'Number of carers', fi: 'Hoitajien määrä' },
    'visit location': { en: 'Visit location', fi: 'Käynnin paikka' },
    locations: {
      'client address': { en: 'Client address', fi: 'Asiakkaan osoite' },
      'office address': { en: 'Company office', fi: 'Yrityksen toimisto' },
    },
  },
  name: { en: 'Name', fi: 'Nimi' },
  phone: { en: 'Phone', fi: 'Puhelin' },
} satisfies Texts
