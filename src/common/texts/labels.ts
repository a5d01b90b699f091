import type { Texts } from './types'

export default {
  accessToHome: { en: 'Access to home: __data__', fi: 'Pääsy kotiin: __data__' },
} satisfies Texts
