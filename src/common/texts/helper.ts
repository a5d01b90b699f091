import type { Texts } from './types'

export default {
  'link button': { en: 'Help', fi: 'Ohje' },
} satisfies Texts
