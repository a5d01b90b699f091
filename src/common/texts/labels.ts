import type { Texts } from './types'

export default {
  accessToHome: { en: 'Access to home: __data__', fi: 'Sisäänpääsy: __data__' },
} satisfies Texts
