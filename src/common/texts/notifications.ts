import type { Texts } from './types'

export default {
  'in time': {
    days: { en: 'in __t__ days', fi: '__t__ päivän kuluttua' },
    weeks: { en: 'in __t__ weeks', fi: '__t__ viikon kuluttua' },
    month: { en: 'in one month', fi: 'kuukauden kuluttua' },
    months: { en: 'in __t__ months', fi: '__t__ kuukauden kuluttua' },
  },
  mobile: {
    'visit starting short': { en: 'Velmora', fi: 'Velmora' },
    'visit starting': { en: 'Visit due in __min__ minutes.', fi: 'Käynti alkaa __min__ minuutin kuluttua.' },
    'visit starting now': { en: 'Visit due now.', fi: 'Käynnin on aika alkaa.' },
    'visit overdue': { en: 'Visit overdue.', fi: 'Käynti on myöhässä.' },
    'visit ending': {
      en: 'Visit due to end in __min__ minutes.',
      fi: 'Käynti päättyy __min__ minuutin kuluttua.',
    },
    'visit ending now': { en: 'Visit due to end now.', fi: 'Käynnin on aika päättyä.' },
    'visit end overdue': { en: 'End of visit overdue.', fi: 'Käynnin olisi pitänyt jo päättyä.' },
  },
} satisfies Texts
