import type { Texts } from './types'

export default {
  'new message': { en: 'New text message', fi: 'Uusi tekstiviesti' },
  inbox: { en: 'Inbox', fi: 'Saapuneet' },
  compose: { en: 'Compose', fi: 'Uusi viesti' },
  'no messages': { en: 'No messages', fi: 'Ei viestejä' },
  to: { en: 'To', fi: 'Vastaanottajat' },
  'add team': { en: 'Add team', fi: 'Lisää tiimi' },
  'clear all': { en: 'Clear all (__amount__)', fi: 'Tyhjennä kaikki (__amount__)' },
  'type carer names': { en: 'type carer names', fi: 'kirjoita hoitajien nimiä' },
  'carers without number': {
    en: 'Cannot send message! Add mobile phone number for all recipients.',
    fi: 'Viestiä ei voi lähettää! Lisää kaikille vastaanottajille matkapuhelinnumero.',
  },
  msg: { en: 'Message', fi: 'Viesti' },
  'info msg cannot be replied': {
    en: 'Carers cannot reply to text messages',
    fi: 'Hoitajat eivät voi vastata tekstiviesteihin',
  },
  'info msg cost': {
    en: 'SMS are chargeable. Please refer to our pricing page for rates.',
    fi: 'Tekstiviestit ovat maksullisia. Hinnat löytyvät hinnastosta.',
  },
  'to be sent': {
    en: 'Add recipients and a message first.',
    fi: 'Viestin voi lähettää, kun siinä on vastaanottajat ja teksti.',
  },
  'send sms': { en: 'Send SMS', fi: 'Lähetä tekstiviesti' },
  'sms sent': { en: 'SMS sent successfully', fi: 'Tekstiviesti lähetetty' },
  'sms perhaps sent': {
    en: 'The messages may already have been sent. Check with one of the carers before you send them again.',
    fi: 'Selvää vastausta ei saatu: viestit on ehkä jo lähetetty. Kysy joltakulta hoitajalta, ennen kuin lähetät ne uudelleen.',
  },
  'sms sent elsewhere': {
    en: 'This message was sent or removed in another tab. Send it again only if you need to.',
    fi: 'Tämä viesti on lähetetty tai poistettu toisessa välilehdessä. Lähetä se uudelleen vain tarvittaessa.',
  },
  'no sms number': { en: 'no SMS number available', fi: 'ei matkapuhelinnumeroa' },
  'characters typed': {
    en: '__characters__ characters long text message.',
    fi: 'Merkkejä: __characters__.',
  },
  'sms amount': { en: '__messages__ text messages will be sent', fi: 'Tekstiviestejä: __messages__' },
  message: { en: 'Message', fi: 'Viesti' },
  'message diary topic': { en: 'SMS', fi: 'Tekstiviesti' },
  'no type': { en: 'Note type (optional)', fi: 'Tyyppi (vapaaehtoinen)' },
  'feedback sent': { en: 'Feedback sent successfully', fi: 'Palaute lähetetty' },
} satisfies Texts
