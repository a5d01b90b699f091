import type { Texts } from './types'

export default {
  interruption: { en: 'Absence', fi: 'Poissaolo' },
  'interruption for': { en: 'Absence for __name__', fi: 'Poissaolo: __name__' },
  'new interruption for': { en: 'New absence for __name__', fi: 'Uusi poissaolo: __name__' },
  'start time': { en: 'Start time', fi: 'Alkaa' },
  'end time': { en: 'End time', fi: 'Päättyy' },
  'started visits allocated info': {
    en: 'There are completed visits within the given absence time. Absence cannot be saved. Change the absence time and try again.',
    fi: 'Poissaolon aikana on tehtyjä käyntejä, joten poissaoloa ei voi tallentaa. Muuta poissaolon aikaa ja yritä uudelleen.',
  },
  'started visits': { en: 'Completed visits', fi: 'Tehdyt käynnit' },
  'visits allocated info': {
    en: 'There are visits with a carer within the given absence time. These visits must be released first.',
    fi: 'Poissaolon aikana on käyntejä, joilla on hoitaja. Vapauta ne ensin.',
  },
  'visits allocated info assign': {
    en: 'There are visits assigned for the carer within the given absence time. These visits must be released first or assigned to another carer.',
    fi: 'Hoitajalla on käyntejä poissaolon aikana. Vapauta ne ensin tai siirrä ne toiselle hoitajalle.',
  },
  'visits to be released': { en: 'Visits to be released', fi: 'Vapautettavat käynnit' },
  'visits before': {
    en: 'There are still visits before the absence starts',
    fi: 'Ennen poissaolon alkua jää käyntejä',
  },
  'there already': {
    en: 'This absence has already been added: __absence__',
    fi: 'Tämä poissaolo on jo olemassa: __absence__',
  },
  interruptions: { en: 'Absences', fi: 'Poissaolot' },
  'no interruptions': { en: 'No absences', fi: 'Ei poissaoloja' },
} satisfies Texts
