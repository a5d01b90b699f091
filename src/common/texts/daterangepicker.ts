import type { Texts } from './types'

export default {
  next_30_days: { en: 'Next 30 Days', fi: 'Seuraavat 30 päivää' },
  next_90_days: { en: 'Next 90 Days', fi: 'Seuraavat 90 päivää' },
  last_90_days: { en: 'Last 90 Days', fi: 'Viimeiset 90 päivää' },
  yesterday: { en: 'Yesterday', fi: 'Eilen' },
  last_7_days: { en: 'Last 7 Days', fi: 'Viimeiset 7 päivää' },
  last_30_days: { en: 'Last 30 Days', fi: 'Viimeiset 30 päivää' },
  last_week: { en: 'Last week', fi: 'Viime viikko' },
  last_2_weeks: { en: 'Last two weeks', fi: 'Viimeiset kaksi viikkoa' },
  this_month: { en: 'This month', fi: 'Tämä kuukausi' },
  last_month: { en: 'Last month', fi: 'Viime kuukausi' },
  select: { en: 'Select', fi: 'Valitse' },
  from: { en: 'From', fi: 'Alkaa' },
  to: { en: 'To', fi: 'Päättyy' },
  custom_range: { en: 'Custom range', fi: 'Valitse aikaväli' },
} satisfies Texts
