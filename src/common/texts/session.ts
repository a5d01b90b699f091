import type { Texts } from './types'

export default {
  'about to expire': { en: 'Session is about to expire.', fi: 'Istunto on päättymässä.' },
  'expire notification': {
    en: 'Session will expire in __minutes__ minutes and __seconds__ seconds. Continue or logout.',
    fi: 'Istunto päättyy __minutes__ minuutin ja __seconds__ sekunnin kuluttua. Jatka tai kirjaudu ulos.',
  },
  'latest update': { en: 'Updated: __time__', fi: 'Päivitetty: __time__' },
  'update unsuccessful': { en: 'Update unsuccessful', fi: 'Päivitys epäonnistui' },
} satisfies Texts
