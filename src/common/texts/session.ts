import type { Texts } from './types'

export default {
  'about to expire': { en: 'Session is about to expire.', fi: 'Istunto on päättymässä.' },
  'expire notification': {
    en: 'Session will expire in __minutes__ minutes and __seconds__ seconds. Continue or logout.',
    fi: 'Istunto päättyy __minutes__ minuutin ja __seconds__ sekunnin kuluttua. Jatka tai kirjaudu ulos.',
  },
  ended: {
    en: 'Your session has ended. Log in again to carry on with your unsaved changes. If someone else logs in, your changes are lost.',
    fi: 'Istuntosi on päättynyt. Tallentamattomat muutoksesi ovat tallella: kirjaudu uudelleen, niin voit jatkaa. Jos joku muu kirjautuu sisään, ne menetetään.',
  },
  'not saved': {
    en: 'Not saved: your session had ended. Please try again.',
    fi: 'Ei vielä tallennettu: istuntosi oli päättynyt. Yritä uudelleen.',
  },
  'latest update': { en: 'Updated: __time__', fi: 'Päivitetty: __time__' },
  'update unsuccessful': { en: 'Update unsuccessful', fi: 'Päivitys epäonnistui' },
} satisfies Texts
