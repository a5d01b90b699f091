import type { Texts } from './types'

export default {
  'link button': { en: 'Help', fi: 'Ohje' },
  'new feature': { en: 'View updated', fi: 'Näkymä on uudistunut' },
  show: { en: 'Learn more', fi: 'Lue lisää' },
  dismiss: { en: 'Close', fi: 'Sulje' },
} satisfies Texts
