import type { Texts } from './types'

export default {
  gt: { en: 'greater than', fi: 'suurempi kuin' },
  lt: { en: 'less than', fi: 'pienempi kuin' },
  eq: { en: 'is', fi: 'on' },
  ne: { en: 'is not', fi: 'ei ole' },
  unknown: { en: 'has no value', fi: 'ei arvoa' },
  known: { en: 'has any value', fi: 'on jokin arvo' },
  'starts with': { en: 'starts with', fi: 'alkaa' },
  'ends with': { en: 'ends with', fi: 'päättyy' },
  contains: { en: 'contains', fi: 'sisältää' },
  'does not contain': { en: 'does not contain', fi: 'ei sisällä' },
} satisfies Texts
