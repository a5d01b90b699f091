import type { Texts } from './types'

export default {
  'fix validations': { en: 'Fix invalid values', fi: 'Korjaa virheelliset tiedot' },
  'enter a valid email': { en: 'Enter a valid email', fi: 'Anna kelvollinen sähköpostiosoite' },
  'enter a valid date': { en: 'Enter a valid date', fi: 'Anna kelvollinen päivämäärä' },
  'enter a valid time': {
    en: "Enter a valid time (e.g. '9:30')",
    fi: "Anna kelvollinen kellonaika (esim. '9:30')",
  },
  'choose a half hour': {
    en: "Choose a full or half hour (e.g. '9:30')",
    fi: "Valitse tasa- tai puolitunti (esim. '9:30')",
  },
  'enter a postal code': {
    en: 'Enter a valid post code (e.g. 33101)',
    fi: 'Anna kelvollinen postinumero (esim. 33101)',
    ie: 'Enter a valid eircode (e.g. A65 F4E2)',
  },
  'enter a number': { en: 'Enter a number', fi: 'Anna luku' },
  'enter a whole number': { en: 'Enter a whole number', fi: 'Anna kokonaisluku' },
  'too many decimals_one': { en: 'Enter 1 decimal at most', fi: 'Anna enintään 1 desimaali' },
  'too many decimals_other': {
    en: 'Enter __count__ decimals at most',
    fi: 'Anna enintään __count__ desimaalia',
  },
  'enter a number from': { en: 'Enter __min__ or more', fi: 'Anna vähintään __min__' },
  'enter a number between': {
    en: 'Enter a number between [__min__, __max__]',
    fi: 'Anna luku väliltä __min__–__max__',
  },
  'too many characters': {
    en: 'Too long: __max__ characters at most',
    fi: 'Liian pitkä: enintään __max__ merkkiä',
  },
  'enter a value': { en: 'Enter a value', fi: 'Anna arvo' },
  'illegal arguments': { en: 'Illegal arguments', fi: 'Virheelliset tiedot' },
  'invalid username characters': { en: 'Invalid character: @', fi: 'Merkki ei kelpaa: @' },
  'passwords match': { en: 'Passwords match', fi: 'Salasanat täsmäävät' },
  'passwords not matching': { en: 'Passwords do not match', fi: 'Salasanat eivät täsmää' },
  'invalid pincode': {
    en: 'Pincode is too weak. Pincode has to be at least 4 numbers long and not include 4 or more consecutive number or just same number.',
    fi: 'PIN-koodi on liian heikko. Siinä on oltava vähintään 4 numeroa, eikä siinä saa olla 4:ää tai useampaa peräkkäistä numeroa eikä pelkkää samaa numeroa.',
  },
  'pin codes match': { en: 'PIN-codes match', fi: 'PIN-koodit täsmäävät' },
  'pin codes not matching': { en: 'PIN-codes do not match', fi: 'PIN-koodit eivät täsmää' },
  'pins not matching': {
    en: 'PIN-codes do not match, please type it again',
    fi: 'PIN-koodit eivät täsmää, anna koodi uudelleen',
  },
  'enter a valid email and pin code': {
    en: 'Enter a valid email and PIN-code',
    fi: 'Anna kelvollinen sähköpostiosoite ja PIN-koodi',
  },
  'enter a valid phonenumber and pin code': {
    en: 'Enter a valid phonenumber and PIN-code',
    fi: 'Anna kelvollinen puhelinnumero ja PIN-koodi',
  },
  'enter international format': {
    en: 'Use international format in phonenumber. (With leading + and countrycode)',
    fi: 'Anna puhelinnumero kansainvälisessä muodossa (alussa + ja maatunnus)',
  },
  'enter valid phonenumber': { en: 'Enter a valid phonenumber', fi: 'Anna kelvollinen puhelinnumero' },
  'invalid frequency value': { en: 'Invalid repetition', fi: 'Virheellinen toisto' },
  'invalid healthcareid': { en: 'Invalid healthcare ID', fi: 'Anna kelvollinen henkilötunnus' },
  'important field empty': { en: 'Important data missing', fi: 'Tärkeitä tietoja puuttuu' },
  'fix important field': { en: 'Fix important missing data', fi: 'Täydennä puuttuvat tärkeät tiedot' },
  'enter valid username': { en: 'Enter valid username', fi: 'Anna kelvollinen käyttäjätunnus' },
  'enter valid password': { en: 'Enter valid password', fi: 'Anna kelvollinen salasana' },
  'enter valid repassword': { en: 'Retype password', fi: 'Anna salasana uudelleen' },
  'enter valid pin-code': { en: 'Enter valid PIN-code', fi: 'Anna kelvollinen PIN-koodi' },
  'enter valid repin-code': { en: 'Retype PIN-code', fi: 'Anna PIN-koodi uudelleen' },
  'enter valid firstnames': { en: 'Enter valid first names', fi: 'Anna kelvolliset etunimet' },
  'enter valid lastname': { en: 'Enter valid last name', fi: 'Anna kelvollinen sukunimi' },
  'no coordinates': {
    en: 'Location could not be verified using the given address.',
    fi: 'Sijaintia ei voitu varmistaa annetulla osoitteella.',
  },
  'leading or trailing whitespace': {
    en: "Please don't begin or end your password with blank space",
    fi: 'Salasanan alussa tai lopussa ei saa olla välilyöntiä',
  },
  'invalid code length': { en: 'Wrong-length code', fi: 'Koodin pituus on väärä' },
} satisfies Texts
