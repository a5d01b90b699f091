import type { Texts } from './types'

export default {
  dictate: { en: 'Dictate', fi: 'Sanele' },
  recording: { en: 'Recording audio...', fi: 'Sanele viesti...' },
  'no results available': {
    en: 'Sorry, speech not recognized. Please check network coverage and try again.',
    fi: 'Puhetta ei tunnistettu. Tarkista verkkoyhteys ja yritä uudelleen.',
  },
  'no permission': {
    en: 'Velmora can’t use the microphone. Allow it in your device settings.',
    fi: 'Mikrofonia ei saa käyttää. Salli se laitteen asetuksissa.',
  },
} satisfies Texts
