import type { Texts } from './types'

// These titles are Finnish in every language, as in the patient-record system.
export default {
  titles: {
    'result date': { en: 'Päiväys', fi: 'Päiväys' },
    code: { en: 'Tutkimus', fi: 'Tutkimus' },
    result: { en: 'Tulos', fi: 'Tulos' },
    'reference value': { en: 'Viitearvot', fi: 'Viitearvot' },
  },
} satisfies Texts
