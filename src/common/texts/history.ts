import type { Texts } from './types'

export default {
  'no more items': {
    en: 'No more visits or messages found.',
    fi: 'Ei muita käyntejä eikä merkintöjä.',
  },
} satisfies Texts
