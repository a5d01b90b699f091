import type { Texts } from './types'

export default {
  accessToHome: { en: 'Access to home: __data__', fi: 'Kulku kotiin: __data__' },
} satisfies Texts
