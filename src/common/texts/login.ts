import type { Texts } from './types'

export default {
  login: { en: 'Login', fi: 'Kirjaudu' },
  'back to login': { en: 'Back to login', fi: 'Takaisin kirjautumiseen' },
  'authentication failed': {
    en: 'Username or password incorrect.',
    fi: 'Väärä käyttäjätunnus tai salasana.',
  },
  'authentication failed mobile': {
    en: 'Username or PIN-code incorrect.',
    fi: 'Väärä käyttäjätunnus tai PIN-koodi.',
  },
  'too many attempts': {
    en: 'Too many failed attempts. Wait a while, then try again.',
    fi: 'Liian monta väärää yritystä. Odota hetki ennen kuin yrität uudelleen.',
  },
  'login failed': {
    en: 'An error occured during login. Please try again.',
    fi: 'Kirjautumisessa tapahtui virhe. Yritä uudelleen.',
  },
  logout: { en: 'Logout', fi: 'Kirjaudu ulos' },
  'logout offline': {
    en: 'You have no connection. If you log out now, you can’t log in again until it returns.',
    fi: 'Ei yhteyttä. Voit kirjautua uudelleen vasta, kun yhteys palaa.',
  },
  changeUserConfirmTitle: { en: 'Do you want to change user?', fi: 'Haluatko vaihtaa käyttäjää?' },
  changeUserConfirm: {
    en: 'All unsaved data for previous user will be lost',
    fi: 'Edellisen käyttäjän tallentamattomat tiedot menetetään',
  },
  changeUser: { en: 'Change user', fi: 'Vaihda käyttäjää' },
  welcome: {
    en: 'Welcome!\nStart by adding your username\nIf you have a company code, enter it first.',
    fi: 'Tervetuloa!\nAloita lisäämällä käyttäjätunnuksesi\nJos sinulla on yrityskoodi, anna se ensin.',
  },
  selectUserMsg: {
    en: 'Select user from list or add new before entering PIN code',
    fi: 'Valitse käyttäjä listasta tai lisää uusi ennen PIN-koodin antamista',
  },
  'select user': { en: 'Select user', fi: 'Valitse käyttäjä' },
  'selected user': { en: 'Selected user: ', fi: 'Valittu käyttäjä: ' },
  'add user': { en: 'New user', fi: 'Uusi käyttäjä' },
  inputPin: { en: 'Enter PIN using numpad', fi: 'Anna PIN-koodi numeronäppäimillä' },
  inputNewPin: { en: 'Enter new PIN using numpad', fi: 'Anna uusi PIN-koodi numeronäppäimillä' },
  inputPinConfirm: { en: 'Confirm PIN by retyping it', fi: 'Vahvista PIN-koodi antamalla se uudelleen' },
  'add new user': { en: 'Add new username', fi: 'Lisää uusi käyttäjätunnus' },
  'clock not in sync': {
    en: 'Incorrect time or timezone detected. Update your device clock settings.',
    fi: 'Laitteen kellonaika tai aikavyöhyke on väärä. Korjaa laitteen kellon asetukset.',
  },
  'clock not in sync diff': {
    en: 'The system time differs too much from server time (__timeDiff__ minutes). Maximum allowed difference is __maxDiff__ minutes. Server time is __systemTime__.',
    fi: 'Laitteen kello poikkeaa liikaa palvelimen ajasta (__timeDiff__ minuuttia). Suurin sallittu ero on __maxDiff__ minuuttia. Palvelimen aika on __systemTime__.',
  },
  'unsupported version title': { en: 'Please update application', fi: 'Päivitä sovellus' },
  'unsupported version': {
    en: 'Application version is unsupported. Please install updated version from __storeName__',
    fi: 'Sovelluksen versiota ei enää tueta. Uusi versio on täällä: __storeName__',
  },
  'app store': { en: 'application store', fi: '(sovelluskauppa)' },
  download: { en: 'Download', fi: 'Lataa' },
  'set customer name': { en: 'Enter your username', fi: 'Anna käyttäjätunnuksesi' },
  cancelLogin: { en: 'Abort login', fi: 'Keskeytä kirjautuminen' },
  'set company code': { en: 'Enter company code', fi: 'Anna yrityskoodi' },
  'company code': { en: 'Company code', fi: 'Yrityskoodi' },
  'remembered company code': {
    en: 'Have a company code? Please enter it first!',
    fi: 'Onko sinulla yrityskoodi? Anna se ensin!',
  },
  'backend not resolved': {
    en: 'Company code not found. Check code and try again.',
    fi: 'Yrityskoodia ei löytynyt. Tarkista koodi ja yritä uudelleen.',
  },
  timeout: {
    en: 'There was an error logging in, please try again.',
    fi: 'Kirjautumisessa tapahtui virhe, yritä uudelleen.',
  },
  'unknown error': {
    en: 'Internal server error. Please contact your manager.',
    fi: 'Palvelinvirhe. Ota yhteyttä esihenkilöösi.',
  },
  'show password': { en: 'Show password', fi: 'Näytä salasana' },
  'enter password': { en: 'Enter password', fi: 'Anna salasana' },
  'enter username': {
    en: 'Login failed, please reselect user',
    fi: 'Kirjautuminen epäonnistui, valitse käyttäjä uudelleen',
  },
  'time zone mismatch': {
    en: 'Your device has a different time zone than your company (__timezone__). Please update your device’s time zone settings',
    fi: 'Laitteesi aikavyöhyke on eri kuin yrityksesi (__timezone__). Korjaa laitteesi aikavyöhyke',
  },
  'cant login': { en: "Can't login?", fi: 'Etkö pääse kirjautumaan?' },
  'help from manager': {
    en: 'Ask your manager for your username, the company code or a new PIN.',
    fi: 'Esihenkilösi auttaa: kysy häneltä käyttäjätunnustasi, yrityskoodia tai uutta PIN-koodia.',
  },
  'weak pin': {
    en: 'The PIN-code you entered is too weak. Please enter a PIN that is at least 4 numbers long, does not only consist of consecutive numbers and does not only repeat one number',
    fi: 'Antamasi PIN-koodi on liian heikko. Anna vähintään 4 numeroa. Pelkät peräkkäiset numerot (1234) tai yksi toistuva numero (1111) eivät kelpaa',
  },
} satisfies Texts
