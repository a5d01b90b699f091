import type { Texts } from './types'

export default {
  'lost password instructions': {
    en: 'Please enter your username or email address. You will receive instructions via email or sms.',
    fi: 'Anna käyttäjätunnuksesi tai sähköpostiosoitteesi. Saat ohjeet sähköpostilla tai tekstiviestillä.',
  },
  'reset password instructions': { en: 'Please enter new password.', fi: 'Anna uusi salasana.' },
  'new password of': {
    en: 'Choose a password for __username__.',
    fi: 'Valitse salasana tunnukselle __username__.',
  },
  'new pin of': {
    en: 'Choose a PIN for __username__.',
    fi: 'Valitse PIN-koodi tunnukselle __username__.',
  },
  'pin recovery sent': {
    en: 'A link to set a new PIN has been sent. Please check your email.',
    fi: 'Linkki uuden PIN-koodin valintaan on lähetetty. Tarkista sähköpostisi.',
  },
  'pin changed': {
    en: 'PIN changed. Please log in with your new PIN.',
    fi: 'Uusi PIN-koodi on tallennettu. Kirjaudu sillä.',
  },
  'just sent': {
    en: 'A message has just been sent. Wait a minute before asking for another.',
    fi: 'Viesti on juuri lähetetty. Odota minuutti ennen kuin pyydät uuden.',
  },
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
    en: 'This link has expired or has already been used. Ask for a new one.',
    fi: 'Linkki on jo käytetty tai vanhentunut. Pyydä uusi linkki.',
  },
  'new link': { en: 'Send a new link', fi: 'Lähetä uusi linkki' },
  'no such user': {
    en: 'Username or email not matching',
    fi: 'Käyttäjätunnusta tai sähköpostiosoitetta ei löytynyt',
  },
} satisfies Texts
