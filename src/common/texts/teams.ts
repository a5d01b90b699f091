import type { Texts } from './types'

export default {
  'all teams': { en: 'All teams', fi: 'Kaikki tiimit' },
} satisfies Texts
