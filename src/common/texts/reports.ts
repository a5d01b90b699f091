import type { Texts } from './types'

export default {
  labels: {
    client: { en: 'Client reports', fi: 'Asiakasraportit' },
    nurse: { en: 'Carer reports', fi: 'Hoitajaraportit' },
    absence: { en: 'Absences', fi: 'Poissaolot' },
    diary: { en: 'Client notes', fi: 'Asiakkaiden merkinnät' },
    'access log': { en: 'Access log', fi: 'Käyttöloki' },
    compliance: { en: 'Compliance', fi: 'Pätevyydet' },
    'work shift and mileage': { en: 'Work shifts', fi: 'Työvuorot' },
  },
  product: { label: { en: 'Visits - By product', fi: 'Käynnit - tuotteittain' } },
  'visit summary': { label: { en: 'Visits - Summary', fi: 'Käynnit - yhteenveto' } },
  'visit report builder': { label: { en: 'Custom visit report', fi: 'Oma käyntiraportti' } },
  monthly: {
    label: { en: 'Visits - List', fi: 'Käynnit - luettelo' },
    'select client': { en: 'Select client', fi: 'Valitse asiakas' },
    'no carers': { en: 'No carers', fi: 'Ei hoitajia' },
    'no carer selected': { en: 'No carer selected.', fi: 'Hoitajaa ei ole valittu.' },
  },
} satisfies Texts
