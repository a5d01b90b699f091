import type { Texts } from './types'

// These titles stay Finnish in every language, as the patient-record system has them.
export default {
  titles: {
    'result date': { en: 'Päiväys', fi: 'Päiväys' },
    code: { en: 'Tutkimus', fi: 'Tutkimus' },
    result: { en: 'Tulos', fi: 'Tulos' },
    'reference value': { en: 'Viitearvot', fi: 'Viitearvot' },
  },
} satisfies Texts
