import type { Texts } from './types'

export default {
  'minutes ago': { en: '__count__ min', fi: '__count__ min' },
  'hours ago': { en: '__count__ hours', fi: '__count__ tuntia' },
  'hours ago full': { en: '__count__ hours ago', fi: '__count__ tuntia sitten' },
  'hour ago full': { en: 'an hour ago', fi: 'tunti sitten' },
  'minutes ago full': { en: '__count__ minutes ago', fi: '__count__ minuuttia sitten' },
  'minute ago full': { en: 'a minute ago', fi: 'minuutti sitten' },
  'seconds ago full': { en: '__count__ seconds ago', fi: '__count__ sekuntia sitten' },
  'just now': { en: 'just now', fi: 'juuri nyt' },
} satisfies Texts
