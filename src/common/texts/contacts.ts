import type { Texts } from './types'

export default {
  'you have no access to any client': {
    en: 'You have no access to any client. Please contact the care manager for more information.',
    fi: 'Sinulla ei ole oikeutta yhdenkään asiakkaan tietoihin. Pyydä lisätietoja hoidosta vastaavalta esihenkilöltä.',
  },
} satisfies Texts
