import type { Texts } from './types'

export default {
  titles: {
    'result date': { en: 'Date', fi: 'Päiväys' },
    code: { en: 'Test', fi: 'Tutkimus' },
    result: { en: 'Result', fi: 'Tulos' },
    'reference value': { en: 'Reference values', fi: 'Viitearvot' },
  },
} satisfies Texts
