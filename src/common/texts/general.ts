import type { Texts } from './types'

export default {
  error: { en: 'Error', fi: 'Virhe' },
} satisfies Texts
