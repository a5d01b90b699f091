import type { Texts } from './types'

export default {
  'time span': { en: 'Time span', fi: 'Aikaväli' },
  'one month': { en: '±1 month', fi: '±1 kuukausi' },
  'one month small': { en: '1mo', fi: '1 kuukausi' },
  'two weeks': { en: '±2 weeks', fi: '±2 viikkoa' },
  'two weeks small': { en: '2w', fi: '2 viikkoa' },
  'one week': { en: '±1 week', fi: '±1 viikko' },
  'one week small': { en: '1w', fi: '1 viikko' },
  'generated time': { en: 'Updated', fi: 'Päivitetty' },
} satisfies Texts
