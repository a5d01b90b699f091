import type { Texts } from './types'

export default {
  gt: { en: 'greater than', fi: 'suurempi kuin' },
  lt: { en: 'less than', fi: 'pienempi kuin' },
  eq: { en: 'is', fi: 'on' },
  ne: { en: 'is not', fi: 'ei ole' },
  unknown: { en: 'has no value', fi: 'arvo puuttuu' },
  known: { en: 'has any value', fi: 'arvo on annettu' },
  'starts with': { en: 'starts with', fi: 'alkaa tekstillä' },
  'ends with': { en: 'ends with', fi: 'päättyy tekstiin' },
  contains: { en: 'contains', fi: 'sisältää' },
  'does not contain': { en: 'does not contain', fi: 'ei sisällä' },
} satisfies Texts
