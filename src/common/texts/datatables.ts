import type { Texts } from './types'

export default {
  processing: { en: 'Processing...', fi: 'Käsitellään...' },
  search: { en: 'Search', fi: 'Hae' },
  lengthMenu: { en: 'Show _MENU_ entries', fi: 'Näytä _MENU_ riviä' },
  'lengthMenu-client': { en: 'Show _MENU_ clients', fi: 'Näytä _MENU_ asiakasta' },
  info: {
    en: 'Showing _START_ to _END_ of _TOTAL_ entries',
    fi: 'Näytetään rivit _START_–_END_, yhteensä _TOTAL_',
  },
  infoEmpty: { en: 'Showing 0 to 0 of 0 entries', fi: 'Ei rivejä' },
  infoFiltered: { en: '(filtered from _MAX_ total entries)', fi: '(suodatettu _MAX_ rivistä)' },
  infoPostFix: { en: '', fi: '' },
  loadingRecords: { en: 'Loading...', fi: 'Ladataan...' },
  zeroRecords: { en: 'No matching records found', fi: 'Hakua vastaavia rivejä ei löytynyt' },
  emptyTable: { en: 'No data available in table', fi: 'Taulukossa ei ole tietoja' },
  paginate: {
    first: { en: 'First', fi: 'Ensimmäinen' },
    previous: { en: 'Previous', fi: 'Edellinen' },
    next: { en: 'Next', fi: 'Seuraava' },
    last: { en: 'Last', fi: 'Viimeinen' },
  },
  aria: {
    sortAscending: { en: ': activate to sort column ascending', fi: ': järjestä sarake nousevasti' },
    sortDescending: { en: ': activate to sort column descending', fi: ': järjestä sarake laskevasti' },
  },
} satisfies Texts
