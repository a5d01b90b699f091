import type { Texts } from './types'

export default {
  client: { en: 'Client', fi: 'Asiakas' },
  'new client': { en: 'New client', fi: 'Uusi asiakas' },
  dropdown: {
    'add client': { en: '-- New client --', fi: '-- Uusi asiakas --' },
    'no invoice contact': { en: '-- No invoice contact --', fi: '-- Ei laskutusyhteystietoa --' },
    'no visit type': { en: '-- No product --', fi: '-- Ei tuotetta --' },
  },
  diary: {
    'delete diary notes': {
      en: 'Are you sure you want to delete the diary note?',
      fi: 'Haluatko varmasti poistaa päiväkirjamerkinnän?',
    },
    'successful delete': {
      en: 'Diary note was successfully deleted',
      fi: 'Päiväkirjamerkintä poistettu',
    },
    'unsuccessful delete': {
      en: 'Deleting diary note failed',
      fi: 'Päiväkirjamerkintää ei voitu poistaa',
    },
    'fetch failed': {
      en: 'Could not fetch diary notes',
      fi: 'Päiväkirjamerkintöjä ei voitu ladata',
    },
  },
  history: {
    'no items': { en: 'No items or messages found.', fi: 'Ei käyntejä eikä merkintöjä.' },
  },
  'type in a search term': { en: 'Type in a search term', fi: 'Kirjoita hakusana' },
  searching: { en: 'Searching...', fi: 'Haetaan...' },
  'no results': { en: 'No results', fi: 'Ei tuloksia' },
  birthday: {
    'birthday is today': { en: '__ordinal__ birthday is today!', fi: '__age__v-syntymäpäivä on tänään!' },
    'birthday in days': {
      en: '__firstnames__ turns __age__ in __days__ days',
      fi: '__firstnames__ täyttää __age__ vuotta __days__ päivän kuluttua',
    },
    'birthday is not set': { en: 'Birthday is not in system', fi: 'Syntymäpäivä ei ole järjestelmässä' },
  },
  accommodation: {
    type: {
      SINGLE: { en: 'Single-storey house', fi: 'Yksikerroksinen talo' },
      TWO_STOREY: { en: 'Two-storey house', fi: 'Kaksikerroksinen talo' },
      TERRACED: { en: 'Terraced house', fi: 'Rivitalo' },
      TERRACED_TWO_STOREY: { en: 'Two-storey terraced house', fi: 'Kaksikerroksinen rivitalo' },
      APARTMENT: { en: 'Apartment', fi: 'Kerrostaloasunto' },
      FLAT: { en: 'Flat', fi: 'Huoneisto' },
      SEMI_DETACHED: { en: 'Semi-detached house', fi: 'Paritalo' },
      BUNGALOW: { en: 'Bungalow', fi: 'Bungalow' },
      SHELTERED: { en: 'Sheltered housing', fi: 'Palveluasunto' },
      ASSISTED: { en: 'Assisted living', fi: 'Yhteisöllinen asuminen' },
      SENIOR: { en: 'Senior housing', fi: 'Senioriasunto' },
    },
  },
  medicines: {
    morning: { en: '6am - 9am', fi: 'klo 6–9' },
    am: { en: '9am - 12pm', fi: 'klo 9–12' },
    pm: { en: 'Afternoon', fi: 'Iltapäivä' },
    evening: { en: 'Evening', fi: 'Ilta' },
    night: { en: 'Bed', fi: 'Yö' },
    unscheduled: { en: 'Unscheduled', fi: 'Muu ajankohta' },
    optional: { en: 'PRN / As needed', fi: 'Tarvittaessa' },
    medicine: { en: 'Medicine', fi: 'Lääke' },
    medicines: { en: 'Medication', fi: 'Lääkitys' },
    'active medication': { en: 'Active medication', fi: 'Voimassa oleva lääkitys' },
    'add medicine': { en: 'Add medicine', fi: 'Lisää lääke' },
    'delete medicine': {
      en: 'Take __name__ off the medication?',
      fi: 'Poistetaanko lääkityksestä __name__?',
    },
    'delete medicine info': {
      en: 'Carers will no longer see it. What was given of it stays in the record. When a medicine ends, set its last day instead.',
      fi: 'Hoitajat eivät enää näe lääkettä. Antokirjaukset säilyvät. Jos lääkitys päättyy, aseta sille viimeinen päivä.',
    },
    active: { en: 'Active', fi: 'Voimassa' },
    started: { en: 'Starts', fi: 'Alkaa' },
    ended: { en: 'Ends', fi: 'Päättyy' },
    'start after end': {
      en: 'Start date has to be before end',
      fi: 'Alkamispäivän on oltava ennen päättymispäivää',
    },
    form: { en: 'Form:', fi: 'Lääkemuoto:' },
    ingredients: { en: 'Ingredients:', fi: 'Vaikuttavat aineet:' },
    dosage: { en: 'Dosage', fi: 'Annostus' },
    dosageInstructions: { en: 'Dosage instructions', fi: 'Annostusohje' },
    'input dose': { en: 'Enter the dosage', fi: 'Kirjoita annostus' },
    'input dose placeholder': {
      en: "Enter the dosage, e.g. '1 tbl x 3'",
      fi: "Kirjoita annostus, esim. '1 tabl. x 3'",
    },
    'dose counts': { en: 'Doses (pcs)', fi: 'Annokset (kpl)' },
    'none yet': { en: 'The client has no medicines.', fi: 'Asiakkaalla ei ole lääkkeitä.' },
    'enter a dose': {
      en: 'Enter a dose in steps of 0.25, such as 0.5',
      fi: 'Anna annos 0,25:n tarkkuudella, esim. 0,5',
    },
    'no medicines found': {
      en: 'No medicine found in database. Add new here.',
      fi: 'Lääkettä ei ole rekisterissä. Lisää uusi tästä.',
    },
    'medicine is gone': {
      en: 'A colleague has deleted this medicine meanwhile.',
      fi: 'Kollega on sillä välin poistanut tämän lääkkeen.',
    },
    'files not sent': {
      en: 'The medicine is saved, but not all of its files. Save again to send the rest.',
      fi: 'Lääke on tallennettu, mutta kaikkia sen tiedostoja ei. Lähetä loput tallentamalla uudelleen.',
    },
    separateInstructions: { en: 'Separate instructions', fi: 'Erilliset ohjeet' },
    'given medicines': { en: 'Given medication', fi: 'Annetut lääkkeet' },
    'not given medicines': { en: 'Set as not given medication', fi: 'Ei annetuiksi merkityt lääkkeet' },
    'dosage amount': { en: 'pcs', fi: 'kpl' },
    'fetch failed': { en: 'Could not fetch medication', fi: 'Lääkitystä ei voitu hakea' },
    'form fetch failed': { en: 'Could not fetch medicine form', fi: 'Lääkemuotoa ei voitu hakea' },
    'no active medication': {
      en: 'Client doesn’t have active medication',
      fi: 'Asiakkaalla ei ole voimassa olevaa lääkitystä',
    },
    'not on the list': { en: 'No longer on the medication list', fi: 'Ei enää lääkelistalla' },
    administration: {
      given: { en: 'Given', fi: 'Annettu' },
      'not given': { en: 'Not given', fi: 'Ei annettu' },
      'not given reason': { en: 'Not given reason', fi: 'Miksi ei annettu' },
      'not given reason notes': { en: 'Notes (optional)', fi: 'Lisätiedot (vapaaehtoiset)' },
      'reason fetch failed': {
        en: 'Could not fetch not given reason',
        fi: 'Syytä ei voitu hakea',
      },
    },
  },
  emar: {
    label: { en: 'Medication Administration Record', fi: 'Lääkkeenantokirjaukset' },
    'fetch failed': {
      en: 'Error loading eMAR content. Please try again after a while.',
      fi: 'Lääkkeenantokirjauksia ei voitu ladata. Yritä hetken kuluttua uudelleen.',
    },
    'medicine not active': { en: 'Medication not active', fi: 'Lääke ei ole voimassa' },
    'medication not given': { en: 'Medication not given', fi: 'Antoa ei ole kirjattu' },
    'medicine marked as administered': {
      en: 'Medication set as administered by',
      fi: 'Annetuksi merkinnyt',
    },
    'medicine marked as not administered': {
      en: 'Medication set as not administered by',
      fi: 'Ei annetuksi merkinnyt',
    },
    'medicine administered multiple times': {
      en: 'Medication administered multiple times.',
      fi: 'Lääke on kirjattu annetuksi useita kertoja.',
    },
    'administration notes': { en: 'Medication administration notes', fi: 'Lääkkeenannon huomiot' },
    'medicine administration not recorded': {
      en: 'medication administration not recorded.',
      fi: 'lääkkeen antoa ei ole kirjattu.',
    },
    'medicine administration recorded multiple times': {
      en: 'medication administration recorded multiple times.',
      fi: 'lääke on kirjattu annetuksi useita kertoja.',
    },
    mul: { en: 'MUL medication given multiple times', fi: 'MUL lääke annettu useita kertoja' },
    'not given reason codes': { en: 'Not given reason codes', fi: 'Syykoodit, kun lääkettä ei annettu' },
  },
  calendar: {
    'fetch failed': { en: 'Could not fetch visits', fi: 'Käyntejä ei voitu hakea' },
  },
  risks: {
    level: { en: 'Level', fi: 'Taso' },
  },
  'client location': { en: 'Client location', fi: 'Asiakkaan sijainti' },
  serviceInformation: {
    'service not started': { en: 'Service not started', fi: 'Palvelu ei ole alkanut' },
    'service ended': { en: 'Service ended', fi: 'Palvelu on päättynyt' },
    'service end after start': {
      en: 'Service must end after service start',
      fi: 'Palvelun on päätyttävä alkamisen jälkeen',
    },
  },
  tabs: {
    'general info': { en: 'General info', fi: 'Yleiset tiedot' },
    risks: { en: 'Risks', fi: 'Riskit' },
  },
  allergies: { en: 'Allergies', fi: 'Allergiat' },
  'date of birth': { en: 'Date of birth', fi: 'Syntymäaika' },
  'health care id': { en: 'Health care id', fi: 'Henkilötunnus' },
  'custom id': { en: 'Client ID', fi: 'Asiakastunnus' },
  'general notes': { en: 'General notes', fi: 'Yleiset lisätiedot' },
  personal: {
    hobbies: { en: 'Hobbies and Interests', fi: 'Harrastukset ja kiinnostuksen kohteet' },
    contacts: { en: 'Preferred Routines', fi: 'Toivotut tavat ja rutiinit' },
    groups: { en: 'Social clubs or community groups', fi: 'Kerhot ja yhteisöt' },
    workHistory: { en: 'Previous occupation', fi: 'Aiempi ammatti' },
    interests: { en: 'Additional info', fi: 'Lisätiedot' },
  },
  clientHealthInformation: {
    medicineDrugStore: { en: 'Chemist/Pharmacy', fi: 'Apteekki' },
    medicineRepetitionContact: { en: 'Contact - Refill contact', fi: 'Reseptin uusinnan yhteystieto' },
    resuscitationProhibition: { en: 'Resuscitation prohibition', fi: 'Elvytyskielto' },
  },
  'clients with no location defined': { en: 'Clients with no address', fi: 'Asiakkaat ilman osoitetta' },
} satisfies Texts
