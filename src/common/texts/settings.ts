import type { Texts } from './types'

export default {
  features: {
    'sleep in': { en: 'Sleep in', fi: 'Yöpyminen' },
    'waking hours': { en: 'Waking hours', fi: 'Valvetunnit' },
  },
  'visit types': {
    'split time groups': { en: 'Use all rates of the visit', fi: 'Käytä kaikkia käynnin hintoja' },
    'do not split time groups': {
      en: 'Use only the rate visit starts with',
      fi: 'Käytä vain käynnin alkuhetken hintaa',
    },
    rounding: {
      'one minute': { en: 'No rounding', fi: 'Ei pyöristystä' },
      'five minute': { en: 'Round up to 5 minutes', fi: 'Pyöristä ylöspäin 5 minuutin tarkkuudella' },
      'fifteen minute': { en: 'Round up to 15 minutes', fi: 'Pyöristä ylöspäin 15 minuutin tarkkuudella' },
      'thirty minute': { en: 'Round up to 30 minutes', fi: 'Pyöristä ylöspäin 30 minuutin tarkkuudella' },
      'sixty minute': { en: 'Round up to 60 minutes', fi: 'Pyöristä ylöspäin 60 minuutin tarkkuudella' },
    },
    'visit time type weekday': { en: 'Weekday', fi: 'Arki' },
    'visit time type weekday evening': { en: 'Weekday (evening)', fi: 'Arki (ilta)' },
    'visit time type weekday night': { en: 'Weekday (night)', fi: 'Arki (yö)' },
    'visit time type saturday': { en: 'Saturday', fi: 'Lauantai' },
    'visit time type saturday evening': { en: 'Saturday (evening)', fi: 'Lauantai (ilta)' },
    'visit time type saturday night': { en: 'Saturday (night)', fi: 'Lauantai (yö)' },
    'visit time type holiday': { en: 'Holiday', fi: 'Pyhä' },
    'visit time type holiday evening': { en: 'Holiday (evening)', fi: 'Pyhä (ilta)' },
    'visit time type holiday night': { en: 'Holiday (night)', fi: 'Pyhä (yö)' },
  },
} satisfies Texts
