import type { Texts } from './types'

export default {
  header: { en: 'Send emergency message?', fi: 'Lähetetäänkö hätäviesti?' },
  text: {
    en: 'In urgent situations call directly to your local emergency number',
    fi: 'Soita kiireellisessä hädässä suoraan hätänumeroon',
  },
  sending: { en: 'Sending emergency message...', fi: 'Lähetetään hätäviestiä...' },
  sent: { en: 'Emergency message sent.', fi: 'Hätäviesti on lähetetty.' },
  error: {
    en: 'Emergency message could not be sent, check connection and try again.',
    fi: 'Hätäviestiä ei voitu lähettää. Tarkista yhteys ja yritä uudelleen.',
  },
} satisfies Texts
