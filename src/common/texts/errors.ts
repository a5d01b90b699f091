import type { Texts } from './types'

export default {
  '2000': { en: 'General error', fi: 'Tapahtui virhe' },
  '2001': { en: 'Data integrity violation', fi: 'Tiedot ovat ristiriidassa keskenään' },
  '2002': { en: 'Visits already assigned', fi: 'Käynneillä on jo hoitaja' },
  '2003': { en: 'Client not found', fi: 'Asiakasta ei löytynyt' },
  '2004': { en: 'Illegal arguments', fi: 'Virheelliset tiedot' },
  '2005': { en: 'Nurse not found', fi: 'Hoitajaa ei löytynyt' },
  '2006': {
    en: 'Visit could not be saved! Carer already has a visit for this time.',
    fi: 'Käyntiä ei voitu tallentaa! Hoitajalla on jo käynti tähän aikaan.',
  },
  '2006_2': {
    en: 'Visits could not be assigned to another carer! Carer already has an assigned visit for this time. Select another carer or release the visits.',
    fi: 'Käyntejä ei voitu siirtää toiselle hoitajalle! Hoitajalla on jo käynti tähän aikaan. Valitse toinen hoitaja tai vapauta käynnit.',
  },
  '2007': { en: 'Visit already assigned', fi: 'Käynnillä on jo hoitaja' },
  '2008': { en: 'Visit already started', fi: 'Käynti on jo aloitettu' },
  '2009': { en: 'User not found', fi: 'Käyttäjää ei löytynyt' },
  '2010': { en: 'Not allowed', fi: 'Ei sallittu' },
  '2016': {
    en: 'You do not have permission to do this. Please contact your manager',
    fi: 'Sinulla ei ole oikeutta tähän toimintoon. Ota yhteyttä esihenkilöösi',
  },
  '2017': { en: 'Empty password', fi: 'Salasana puuttuu' },
  '2018': { en: 'Password starts or ends with a space', fi: 'Salasanan alussa tai lopussa on välilyönti' },
  '2019': {
    en: 'Error handling visit. Please reload the page and try again.',
    fi: 'Käynnin käsittely epäonnistui. Lataa sivu uudelleen ja yritä uudestaan.',
  },
  '2021': {
    en: 'One of the clients does not have a valid address. You can update this in the client profile.',
    fi: 'Yhdeltä asiakkaista puuttuu kelvollinen osoite. Voit päivittää osoitteen asiakkaan tietoihin.',
  },
  '2022': {
    en: 'Carer start location is not valid. You can update this in the carer profile.',
    fi: 'Hoitajan lähtöpaikka ei kelpaa. Voit päivittää sen hoitajan tietoihin.',
  },
  '2023': {
    en: 'Quota for mileage has been exceeded. Please try again tomorrow.',
    fi: 'Ajomatkojen laskennan päiväkiintiö on täynnä. Yritä uudelleen huomenna.',
  },
  '2024': {
    en: 'Impossible route for calculating mileage. Please check carer and client addresses.',
    fi: 'Ajomatkaa ei voitu laskea tälle reitille. Tarkista hoitajan ja asiakkaan osoitteet.',
  },
  '2026': {
    en: 'This PIN is too easy to guess. Use at least 4 digits, but not a run (1234) or one digit repeated (1111).',
    fi: 'PIN-koodi on liian heikko. Anna vähintään 4 numeroa. Pelkät peräkkäiset numerot (1234) tai yksi toistuva numero (1111) eivät kelpaa.',
  },
  '2027': {
    en: 'There is nowhere to send the invitation. Enter an email address or mobile number, or set a password.',
    fi: 'Kutsua ei voi lähettää mihinkään. Anna salasana, sähköpostiosoite tai matkapuhelinnumero.',
  },
  '2028': {
    en: 'You already use this one. Choose a different one.',
    fi: 'Tämä on jo käytössä. Valitse uusi.',
  },
  '2029': { en: 'The password is too short', fi: 'Salasana on liian lyhyt' },
  '2030': {
    en: 'A colleague has changed this visit',
    fi: 'Kollega on sillä välin muuttanut tätä käyntiä',
  },
  '3001': {
    en: 'Either username or email is already taken.',
    fi: 'Käyttäjätunnus tai sähköpostiosoite on jo käytössä.',
  },
  '3002': {
    en: 'Unsupported version: Application v. __version__ or newer is required',
    fi: 'Sovelluksen versiota ei enää tueta: tarvitaan versio __version__ tai uudempi',
  },
  '3003': {
    en: 'Visit has been assigned to a different carer',
    fi: 'Käynti on siirretty toiselle hoitajalle',
  },
  '3004': {
    en: 'Save was successful, but failed to send password SMS: __errorMsg__',
    fi: 'Tiedot tallennettiin, mutta salasanaa ei voitu lähettää tekstiviestillä: __errorMsg__',
  },
  '3005': {
    en: 'Save was successful, but failed to send password: __errorMsg__',
    fi: 'Tiedot tallennettiin, mutta salasanaa ei voitu lähettää: __errorMsg__',
  },
  '3006': { en: 'Unsupported file type: __mimeType__', fi: 'Tiedostotyyppiä ei tueta: __mimeType__' },
  '3007': {
    en: "Upload failed: upload didn't specify file type or file type is unsupported",
    fi: 'Lähetys epäonnistui: tiedoston tyyppi puuttuu tai sitä ei tueta',
  },
  '3008': { en: 'The file is too large. The limit is 20 MB.', fi: 'Tiedosto on liian suuri: enintään 20 Mt' },
  '3009': { en: 'Visit has been removed from your roster.', fi: 'Käynti on poistettu käyntilistaltasi.' },
  '3010': {
    en: 'The picture is too large. The limit is 50 megapixels.',
    fi: 'Kuva on liian suuri: enintään 50 megapikseliä',
  },
  '4002': {
    en: "Value of the field '__field__' is not unique.",
    fi: "Kentän '__field__' arvo on jo käytössä.",
  },
  'empty file': { en: 'The file is empty.', fi: 'Tiedosto on tyhjä.' },
  'pinned note load failed': {
    en: 'Error loading pinned note for client. Pinned note module might be temporarily down or a temporary error occured while fetching notes',
    fi: 'Asiakkaan kiinnitettyä muistiinpanoa ei voitu ladata. Palvelu voi olla hetkellisesti poissa käytöstä tai muistiinpanojen haussa tapahtui tilapäinen virhe',
  },
} satisfies Texts
