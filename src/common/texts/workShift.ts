import type { Texts } from './types'

export default {
  'mileage time start': { en: 'From', fi: 'From' },
  'mileage time end': { en: 'To', fi: 'To' },
} satisfies Texts
