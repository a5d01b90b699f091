import type { Texts } from './types'

/** The texts below `clients.careplan`. */
export default {
  status: {
    label: { en: 'Select priority', fi: 'Valitse kiireellisyys' },
    'non urgent': { en: 'Non urgent', fi: 'Ei kiireellinen' },
    'needs attention': { en: 'Needs attention', fi: 'Vaatii huomiota' },
    urgent: { en: 'Urgent', fi: 'Kiireellinen' },
  },
  titles: {
    category: { en: 'Category', fi: 'Osa-alue' },
    need: { en: 'Need', fi: 'Tarve' },
    goal: { en: 'Goal', fi: 'Tavoite' },
    interventions: { en: 'Interventions', fi: 'Keinot' },
    services: { en: 'Services', fi: 'Palvelut' },
    'service modal': {
      en: '__service__ description for __client__',
      fi: 'Palvelun kuvaus: __service__, asiakas: __client__',
    },
  },
  'fetch failed': { en: 'Could not fetch care plan', fi: 'Hoitosuunnitelmaa ei voitu hakea' },
  'fetch template failed': {
    en: 'Fetching care plan template failed.',
    fi: 'Hoitosuunnitelman pohjaa ei voitu hakea.',
  },
  'summary fetch fail': {
    en: 'Could not fetch care plan summary',
    fi: 'Hoitosuunnitelman yhteenvetoa ei voitu hakea',
  },
  'no careplan': { en: 'Client has no care plan', fi: 'Asiakkaalla ei ole hoitosuunnitelmaa' },
  'no rows': { en: 'Care plan has no rows', fi: 'Hoitosuunnitelmassa ei ole rivejä' },
  'no active rows': {
    en: 'Client has no active care plan rows',
    fi: 'Asiakkaan hoitosuunnitelmassa ei ole rivejä',
  },
  'empty careplan row': { en: 'Row has no content', fi: 'Rivillä ei ole sisältöä' },
  'not saved careplan': {
    en: 'Client has no saved care plan, this is a copy of the care plan template',
    fi: 'Asiakkaalla ei ole tallennettua hoitosuunnitelmaa. Tämä on kopio hoitosuunnitelman pohjasta',
  },
  'empty careplan manager': {
    en: 'Care plan template is missing, please contact an admin user to create one.',
    fi: 'Hoitosuunnitelman pohja puuttuu. Pyydä pääkäyttäjää luomaan se.',
  },
  'empty careplan': {
    en: 'There is no care plan template defined. Create a care plan template <link>here</link> in order to create a care plan for this client.',
    fi: 'Hoitosuunnitelman pohjaa ei ole. Luo pohja <link>täällä</link>, jotta voit tehdä asiakkaalle hoitosuunnitelman.',
  },
  'import template': { en: 'Import template', fi: 'Tuo pohja' },
  'template imported_one': {
    en: 'Imported __count__ new row to care plan.',
    fi: 'Hoitosuunnitelmaan tuotiin __count__ uusi rivi.',
  },
  'template imported_other': {
    en: 'Imported __count__ new rows to care plan.',
    fi: 'Hoitosuunnitelmaan tuotiin __count__ uutta riviä.',
  },
  'fill all priorities': {
    en: 'Please select priorities for all care plan categories and then try saving again.',
    fi: 'Valitse kiireellisyys jokaiselle osa-alueelle ja tallenna sitten uudelleen.',
  },
  'priorities missing_one': {
    en: 'One category has no priority. Select one before you save.',
    fi: 'Yhdeltä osa-alueelta puuttuu kiireellisyys. Valitse se ennen tallennusta.',
  },
  'priorities missing_other': {
    en: '__count__ categories have no priority. Select one for each before you save.',
    fi: '__count__ osa-alueelta puuttuu kiireellisyys. Valitse se jokaiselle ennen tallennusta.',
  },
  'duplicate rows': {
    en: 'Same category is found in multiple rows',
    fi: 'Sama osa-alue on useammalla rivillä',
  },
  lock: { en: 'Lock', fi: 'Lukitse' },
  'review due': { en: 'Review due', fi: 'Tarkistettava viimeistään' },
  locked: {
    en: 'Care plan is locked. Review due: __date__',
    fi: 'Hoitosuunnitelma on lukittu. Tarkistettava viimeistään: __date__',
  },
  'locked meanwhile': {
    en: 'The care plan has been locked. Your changes are still here: review the plan, then save them.',
    fi: 'Hoitosuunnitelma on lukittu. Muutoksesi säilyvät tässä: tarkista suunnitelma ja tallenna ne sitten.',
  },
  'reviewed meanwhile': {
    en: 'The care plan has already been reviewed. These notes were not saved.',
    fi: 'Hoitosuunnitelma on jo tarkistettu. Näitä muistiinpanoja ei tallennettu.',
  },
  'made meanwhile': {
    en: 'A colleague has already made a care plan for this client. Yours was not saved.',
    fi: 'Kollega on sillä välin tehnyt asiakkaalle hoitosuunnitelman. Omaasi ei tallennettu.',
  },
  'show theirs': { en: 'Show their plan', fi: 'Näytä kollegan suunnitelma' },
  'review now': { en: 'Review now', fi: 'Tarkista nyt' },
  'review and unlock': { en: 'Review the care plan', fi: 'Tarkista hoitosuunnitelma' },
  'review and unlock short': { en: 'Review and unlock', fi: 'Tarkista ja avaa' },
  'review notes': { en: 'Review notes', fi: 'Tarkistuksen muistiinpanot' },
  'print only saved': {
    en: 'Only saved care plans can be printed',
    fi: 'Vain tallennetun hoitosuunnitelman voi tulostaa',
  },
  'delete row': { en: 'Delete category', fi: 'Poista osa-alue' },
  'are you sure': {
    en: 'Are you sure you want to delete the row "__name__"?',
    fi: 'Haluatko varmasti poistaa rivin "__name__"?',
  },
  'add new row': { en: 'Add new category', fi: 'Lisää osa-alue' },
  'name category': { en: 'Name the category', fi: 'Anna osa-alueelle nimi' },
  'empty template': {
    en: 'Care plan template is empty. You can start by adding categories to it.',
    fi: 'Hoitosuunnitelman pohja on tyhjä. Aloita lisäämällä osa-alueita.',
  },
  'only admins': {
    en: 'Only administrators can change the template.',
    fi: 'Vain pääkäyttäjät voivat muuttaa pohjaa.',
  },
  history: { en: 'Care plan history', fi: 'Hoitosuunnitelman historia' },
  'no history': { en: 'No care plan history', fi: 'Ei aiempia hoitosuunnitelmia' },
  'history fetch failed': {
    en: 'Could not fetch care plan history',
    fi: 'Hoitosuunnitelman historiaa ei voitu hakea',
  },
  print: {
    'care plan for': { en: 'Care plan for', fi: 'Hoitosuunnitelma:' },
    'last updated': { en: 'Last updated:', fi: 'Päivitetty:' },
    'personal info': { en: 'Personal information', fi: 'Henkilötiedot' },
    'print report': { en: 'Print care plan', fi: 'Tulosta hoitosuunnitelma' },
    review: { en: 'Review:', fi: 'Tarkistus:' },
    'review by': { en: 'Reviewer:', fi: 'Tarkistaja:' },
    'review date': { en: 'Review date:', fi: 'Tarkistuspäivä:' },
  },
} satisfies Texts
