import type { Texts } from './types'

export default {
  phone: { en: "e.g. '050 1234567'", fi: "esim. '050 1234567'" },
  'phone international': { en: "e.g. '+35840123000'", fi: "esim. '+35840123000'" },
  email: { en: "e.g. 'mary.smith@example.com'", fi: "esim. 'maija.virtanen@example.com'" },
  'enter name': { en: 'Enter your name here...', fi: 'Kirjoita nimesi...' },
  'add message client': {
    en: 'Add a diary note concerning this client...',
    fi: 'Lisää päiväkirjamerkintä tästä asiakkaasta...',
  },
  'add message carer': {
    en: 'Add a diary note concerning this carer...',
    fi: 'Lisää päiväkirjamerkintä tästä hoitajasta...',
  },
  'enter text': { en: 'Enter text here...', fi: 'Syötä teksti...' },
  'enter value': { en: 'Enter value...', fi: 'Syötä arvo...' },
  'enter date': { en: "e.g. '__fmt__'", fi: "esim. '__fmt__'" },
  ostovoimaTunniste: { en: 'e.g. 05123532412315', fi: 'esim. 05123532412315' },
  'date fmt': {
    GB: { en: '18 Feb 1927', fi: '18 Feb 1927' },
    'GB-NIR': { en: '18 Feb 1927', fi: '18 Feb 1927' },
    IE: { en: '18 Feb 1927', fi: '18 Feb 1927' },
    FI: { en: '23.08.1927', fi: '23.08.1927' },
  },
  'enter message': { en: 'Enter message here...', fi: 'Kirjoita viesti tähän...' },
  'name optional': { en: 'Your name (optional)', fi: 'Nimesi (vapaaehtoinen)' },
  'write subject': { en: 'Enter message subject...', fi: 'Kirjoita viestin aihe...' },
  'write message': { en: 'Enter message...', fi: 'Kirjoita viesti...' },
  'add carer or team': { en: 'Add carer or team...', fi: 'Lisää hoitaja tai tiimi...' },
  'add carer': { en: 'Add carer...', fi: 'Lisää hoitaja...' },
  'add compliance': { en: 'Add a compliance...', fi: 'Lisää pätevyys...' },
  'product name': { en: "e.g. 'Personal care'", fi: "esim. 'Hoiva'" },
} satisfies Texts
