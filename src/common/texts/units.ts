import type { Texts } from './types'

export default {
  'minutes short': { en: 'min', fi: 'min' },
  hours: { en: 'hours', fi: 'tuntia' },
  'hours short': { en: 'h', fi: 't' },
} satisfies Texts
