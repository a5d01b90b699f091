import type { Texts } from './types'

export default {
  'email not available': {
    en: 'Email not available or used as username',
    fi: 'Sähköpostiosoite on jo käytössä sähköpostiosoitteena tai käyttäjätunnuksena',
  },
  'username not available': {
    en: 'Username not available or used as email',
    fi: 'Käyttäjätunnus on jo käytössä käyttäjätunnuksena tai sähköpostiosoitteena',
  },
} satisfies Texts
