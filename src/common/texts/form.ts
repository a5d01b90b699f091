import type { Texts } from './types'

export default {
  'you have unsaved changes to this page': {
    en: 'You have unsaved changes',
    fi: 'Sinulla on tallentamattomia muutoksia',
  },
} satisfies Texts
