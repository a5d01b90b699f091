import type { Texts } from './types'

export default {
  'no sms number': { en: 'no SMS number available', fi: 'ei matkapuhelinnumeroa' },
  'characters typed': { en: 'characters long text message.', fi: 'merkin pituinen tekstiviesti.' },
  'sms amount': { en: 'text messages will be sent', fi: 'kpl lähetetään' },
  message: { en: 'Message', fi: 'Viesti' },
  'feedback sent': { en: 'Feedback sent successfully', fi: 'Palaute lähetetty' },
} satisfies Texts
