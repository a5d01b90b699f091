import type { Texts } from './types'

export default {
  'no results found for': { en: 'No results matched {0}', fi: 'Ei tuloksia haulla {0}' },
} satisfies Texts
