import type { Texts } from './types'

export default {
  'lost password instructions': {
    en: 'Please enter your username or email address. You will receive instructions via email or sms.',
    fi: 'Anna käyttäjätunnuksesi tai sähköpostiosoitteesi. Saat ohjeet sähköpostilla tai tekstiviestillä.',
  },
  'reset password instructions': { en: 'Please enter new password.', fi: 'Anna uusi salasana.' },
  'recovery sent': {
    en: 'Password recovery instructions sent. Please check your email.',
    fi: 'Ohjeet salasanan vaihtamiseen on lähetetty. Tarkista sähköpostisi.',
  },
  'recovery sms sent': {
    en: 'Recovery SMS sent. Please check instructions from the message.',
    fi: 'Tekstiviesti on lähetetty. Noudata viestin ohjeita.',
  },
  'recovery successful': {
    en: 'Password changed successfully. Please login with your new password.',
    fi: 'Salasana on vaihdettu. Kirjaudu uudella salasanallasi.',
  },
  'enter phone last nums': {
    en: 'Enter last four numbers of your phone number __sms__',
    fi: 'Anna puhelinnumerosi __sms__ neljä viimeistä numeroa',
  },
  'no auth method': {
    en: 'Please contact your manager to add an email address or phone number to your account. You can then try the password reset again',
    fi: 'Pyydä esihenkilöäsi lisäämään tilillesi sähköpostiosoite tai puhelinnumero. Voit sitten yrittää uudelleen',
  },
  'link spent': {
    en: 'This link has been used or is too old. Ask for a new one.',
    fi: 'Linkki on jo käytetty tai vanhentunut. Pyydä uusi linkki.',
  },
  'no such user': {
    en: 'Username or email not matching',
    fi: 'Käyttäjätunnusta tai sähköpostiosoitetta ei löytynyt',
  },
} satisfies Texts
