import type { Texts } from './types'

export default {
  'no recent notifications': { en: 'No recent notifications', fi: 'Ei uusia ilmoituksia' },
  'notifications held_one': { en: '__count__ notification', fi: '__count__ ilmoitus' },
  'notifications held_other': { en: '__count__ notifications', fi: '__count__ ilmoitusta' },
  'assign to me': { en: 'Assign to me', fi: 'Ota itsellesi' },
  'carer is late': {
    en: '<carer>__carerName__</carer> is late to visit __startTime__ - __endTime__ at <client>__clientName__</client>',
    fi: 'Hoitaja <carer>__carerName__</carer> on myöhässä käynniltä __startTime__ - __endTime__, asiakas <client>__clientName__</client>',
  },
  'carer notified': {
    en: '__carerName__ notified about visit __startTime__ - __endTime__ at __clientName__. <visit>Check visit details!</visit>',
    fi: 'Hoitaja __carerName__ ilmoitti käynnistä __startTime__ - __endTime__, asiakas __clientName__. <visit>Katso käynnin tiedot!</visit>',
  },
  'visit cancelled': {
    en: '__carerName__ cancelled visit __startTime__ - __endTime__ at __clientName__. <visit>Check visit details!</visit>',
    fi: 'Hoitaja __carerName__ perui käynnin __startTime__ - __endTime__, asiakas __clientName__. <visit>Katso käynnin tiedot!</visit>',
  },
  'late cancellation': {
    en: '__carerName__ tried to cancel visit __startTime__ - __endTime__ at __clientName__ (__reason__), but it had already been reassigned or moved. The visit has not been cancelled. <visit>Check visit details!</visit>',
    fi: 'Hoitaja __carerName__ ilmoitti perutuksi käynnin __startTime__ - __endTime__, asiakas __clientName__ (__reason__), kun se oli jo siirretty toiselle tai toiseen aikaan. Käyntiä ei ole peruttu. <visit>Katso käynnin tiedot!</visit>',
  },
  'hours not counted': {
    en: '__carerName__ reported __hours__ on visit __startTime__ - __endTime__ at __clientName__, but it had already been reassigned or moved. These hours are not counted. <visit>Check visit details!</visit>',
    fi: 'Hoitaja __carerName__ kirjasi ajan __hours__ käynnille __startTime__ - __endTime__, asiakas __clientName__, kun käynti oli jo siirretty toiselle tai toiseen aikaan. Aikaa ei ole laskettu mukaan. <visit>Katso käynnin tiedot!</visit>',
  },
  'bed monitor alert': {
    en: 'Bed monitor alert on <client>__clientName__</client> at __at__!',
    fi: 'Vuodeanturin hälytys __at__, asiakas <client>__clientName__</client>!',
  },
  'certification expiring alert': {
    en: 'Carer <carer>__carerName__</carer> compliance __complianceName__ is expiring',
    fi: 'Hoitajan <carer>__carerName__</carer> pätevyys vanhenee: __complianceName__',
  },
  'certifications expiring alert': {
    en: 'Carer compliances expiring __inTime__. <report>Show compliances</report>',
    fi: 'Hoitajien pätevyyksiä vanhenee __inTime__. <report>Näytä pätevyydet</report>',
  },
  'service ending alert': {
    en: 'Client <client>__clientName__</client> service is due to end __inTime__.',
    fi: 'Palvelu päättyy __inTime__, asiakas <client>__clientName__</client>.',
  },
  'emergency message alert': {
    en: 'Carer <carer>__carerName__</carer> has sent emergency message at __time__. Message was sent from location: <place>(__lat__, __lngt__)</place>.',
    fi: 'Hoitaja <carer>__carerName__</carer> lähetti hätäviestin __time__. Lähetyspaikka: <place>(__lat__, __lngt__)</place>.',
  },
  'dismiss emergency': {
    en: 'Dismiss this emergency message?',
    fi: 'Kuitataanko tämä hätäviesti?',
  },
  'dismiss emergency info': {
    en: 'It will disappear for everyone. Only dismiss it once someone is looking after the carer.',
    fi: 'Se poistuu kaikkien luettelosta. Kuittaa se, kun joku huolehtii hoitajasta.',
  },
  'client note': {
    en: '<carer>__carerName__</carer> created a note about <client>__clientName__</client>',
    fi: 'Hoitaja <carer>__carerName__</carer> lisäsi muistiinpanon, asiakas <client>__clientName__</client>',
  },
  'care plan review due': {
    en: '<plan>__clientName__</plan> care plan is due for review on __dueDate__',
    fi: 'Hoitosuunnitelma on tarkistettava viimeistään __dueDate__, asiakas <plan>__clientName__</plan>',
  },
  'visit planning optimization': {
    en: 'Visits were automatically optimised for <board>__timestampShort__</board>',
    fi: 'Käynnit on jaettu automaattisesti: <board>__timestampShort__</board>',
  },
  'wrong location': {
    either: {
      en: '<carer>__carerName__</carer> checked in and/or out from visit __startTime__ - __endTime__ at <client>__clientName__</client> outside of acceptable area',
      fi: 'Hoitaja <carer>__carerName__</carer> aloitti tai lopetti käynnin __startTime__ - __endTime__ sallitun alueen ulkopuolella, asiakas <client>__clientName__</client>',
    },
    'check in': {
      en: '<carer>__carerName__</carer> checked in from visit __startTime__ - __endTime__ at <client>__clientName__</client> outside of acceptable area',
      fi: 'Hoitaja <carer>__carerName__</carer> aloitti käynnin __startTime__ - __endTime__ sallitun alueen ulkopuolella, asiakas <client>__clientName__</client>',
    },
    'check out': {
      en: '<carer>__carerName__</carer> checked out from visit __startTime__ - __endTime__ at <client>__clientName__</client> outside of acceptable area',
      fi: 'Hoitaja <carer>__carerName__</carer> lopetti käynnin __startTime__ - __endTime__ sallitun alueen ulkopuolella, asiakas <client>__clientName__</client>',
    },
    missing: {
      en: '<carer>__carerName__</carer> started or finished visit __startTime__ - __endTime__ at <client>__clientName__</client> without check in or check out location',
      fi: 'Hoitaja <carer>__carerName__</carer> aloitti tai lopetti käynnin __startTime__ - __endTime__ ilman sijaintia, asiakas <client>__clientName__</client>',
    },
    'no location carer': {
      en: 'No location found. Contact your admin.',
      fi: 'Sijaintia ei löytynyt. Ota yhteyttä pääkäyttäjään.',
    },
    'no location': {
      en: 'No location found. Click <link>here</link> to edit address details.',
      fi: 'Sijaintia ei löytynyt. <link>Muokkaa osoitetietoja</link>.',
    },
  },
  'in time': {
    on: { en: 'on __day__', fi: '__day__' },
    days_one: { en: 'in 1 day', fi: '1 päivän kuluttua' },
    days_other: { en: 'in __count__ days', fi: '__count__ päivän kuluttua' },
    weeks_one: { en: 'in 1 week', fi: '1 viikon kuluttua' },
    weeks_other: { en: 'in __count__ weeks', fi: '__count__ viikon kuluttua' },
    month: { en: 'in one month', fi: 'kuukauden kuluttua' },
    months: { en: 'in __t__ months', fi: '__t__ kuukauden kuluttua' },
  },
  mobile: {
    'visit starting short': { en: 'Velmora', fi: 'Velmora' },
    'visit starting_one': { en: 'Visit due in 1 minute.', fi: 'Käynti alkaa 1 minuutin kuluttua.' },
    'visit starting_other': {
      en: 'Visit due in __count__ minutes.',
      fi: 'Käynti alkaa __count__ minuutin kuluttua.',
    },
    'visit starting now': { en: 'Visit due now.', fi: 'Käynnin on aika alkaa.' },
    'visit overdue': { en: 'Visit overdue.', fi: 'Käynti on myöhässä.' },
    'visit ending_one': {
      en: 'Visit due to end in 1 minute.',
      fi: 'Käynti päättyy 1 minuutin kuluttua.',
    },
    'visit ending_other': {
      en: 'Visit due to end in __count__ minutes.',
      fi: 'Käynti päättyy __count__ minuutin kuluttua.',
    },
    'visit ending now': { en: 'Visit due to end now.', fi: 'Käynnin on aika päättyä.' },
    'visit end overdue': { en: 'End of visit overdue.', fi: 'Käynnin olisi pitänyt jo päättyä.' },
  },
} satisfies Texts
