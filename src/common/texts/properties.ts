import type { Texts } from './types'

/** What each property of the organisation does, in one line. */
export default {
  mobileCanTakeVisits: { en: 'Carers can take over visits.', fi: 'Hoitaja voi ottaa käyntejä itselleen.' },
  mobileCanCreateVisits: { en: 'Carers can create visits.', fi: 'Hoitaja voi luoda käyntejä.' },
  mobileCanCreateEvents: {
    en: 'Carers can create events, such as a meeting.',
    fi: 'Hoitaja voi luoda tapahtumia, kuten kokouksen.',
  },
  visitCreateAllowVisitType: {
    en: 'Carers choose the product of a new visit.',
    fi: 'Hoitaja valitsee uuden käynnin tuotteen.',
  },
  enableCarerCreateUnassignedVisits: {
    en: 'Carers can create visits that have no carer yet.',
    fi: 'Hoitaja voi luoda käyntejä vailla hoitajaa.',
  },
  mobileShowWorkShiftRowsInVisitList: {
    en: 'The carer’s day lists the work shifts.',
    fi: 'Työvuorot näkyvät hoitajan päivän listassa.',
  },
  mobileShowWorkShiftsInVisitListHeader: {
    en: 'The head of the carer’s day shows the working hours, where it lists the work shifts.',
    fi: 'Työaika näkyy hoitajan päivän yläosassa, jos työvuorot näkyvät listassa.',
  },
  mobileReportTravelTime: {
    en: 'Carers who report their mileage report their travel time, too.',
    fi: 'Ajomatkat kirjaava hoitaja kirjaa myös matka-ajat.',
  },
  mobileShowTravelReports: { en: 'Carers report their mileage.', fi: 'Hoitaja kirjaa ajomatkat.' },
  enableWorkShiftNotes: {
    en: 'Carers who report their mileage can add notes to a work shift.',
    fi: 'Ajomatkat kirjaava hoitaja voi kirjata työvuorolle myös lisätietoja.',
  },
  visitPausingEnabled: { en: 'A running visit can be paused.', fi: 'Käynnillä voi pitää tauon.' },
  visitTimeEditDisabled: {
    en: 'Carers can’t change the times of a visit.',
    fi: 'Hoitaja ei voi muuttaa käynnin aikoja.',
  },
  visitCancellingEnabled: { en: 'Carers can cancel a visit.', fi: 'Hoitaja voi perua käynnin.' },
  addServicesToVisits: {
    en: 'Carers can add services to a visit.',
    fi: 'Hoitaja voi lisätä käynnille palveluja.',
  },
  mobileShowVisitType: { en: 'A visit shows its product.', fi: 'Käynnillä näkyy sen tuote.' },
  visitEditShowRequiredCompliance: {
    en: 'A visit can require certifications.',
    fi: 'Käynnille voi vaatia pätevyyksiä.',
  },
  visitDistanceVerificationEnabled: {
    en: 'Asks when a visit begins or ends far from the client.',
    fi: 'Kysyy, jos käynti alkaa tai päättyy kaukana asiakkaasta.',
  },
  clientNotesEnabled: {
    en: 'Notes can be pinned to a client.',
    fi: 'Asiakkaalle voi kiinnittää muistiinpanoja.',
  },
  PGDisableCameraCorrectOrientation: {
    en: 'Leaves photographs as the camera turns them. Helps where they lie on their side.',
    fi: 'Jättää valokuvat kameran asentoon. Auttaa, jos kuvat ovat kyljellään.',
  },
  enableTimeZoneCheck: {
    en: 'Warns when the phone is in another time zone.',
    fi: 'Varoittaa, jos puhelin on eri aikavyöhykkeellä.',
  },
  'enable-feature-riskAssessmentForms': {
    en: 'The phone also shows the risk assessment forms of another system.',
    fi: 'Puhelimessa näkyvät myös toisen järjestelmän riskiarviointilomakkeet.',
  },
  'enable-feature-medicationRepetition': {
    en: 'The phone shows how often a medicine is taken.',
    fi: 'Puhelimessa näkyy, miten usein lääke otetaan.',
  },
  mobileShowEmergencyMessage: {
    en: 'Carers can send an emergency message, and find their messages in the menu.',
    fi: 'Hoitaja voi lähettää hätäviestin, ja viestit näkyvät valikossa.',
  },
  mobileShowClientActivityTab: {
    en: 'The client’s page on the phone shows the activity.',
    fi: 'Asiakkaan aktiivisuus näkyy puhelimessa.',
  },

  visitPlanningPing: {
    en: 'The planning board follows what others change.',
    fi: 'Muiden muutokset päivittyvät suunnittelunäkymään.',
  },
  disableEditingPastVisits: {
    en: 'Past visits can’t be changed on the planning board.',
    fi: 'Menneitä käyntejä ei voi muuttaa suunnittelunäkymässä.',
  },
  allowDeletingVisitsFromPast: { en: 'Past visits can be deleted.', fi: 'Menneitä käyntejä voi poistaa.' },
  visitsUseActualTimeAsBilled: {
    en: 'The actual time of a visit is billed. This also changes the figures of earlier months.',
    fi: 'Käynnistä laskutetaan toteutunut aika. Tämä muuttaa myös aiempien kuukausien lukuja.',
  },
  workSlotLunchBreaks: {
    en: 'The planning board shows lunch breaks.',
    fi: 'Ruokatauot näkyvät suunnittelunäkymässä.',
  },
  visitEditShowAlternativeLocation: {
    en: 'A visit can take place elsewhere than at home.',
    fi: 'Käynnille voi valita muun paikan kuin kodin.',
  },
  enableClientScheduleMultiView: {
    en: 'Calendars can show several weeks.',
    fi: 'Kalenterissa voi näyttää monta viikkoa.',
  },
  enableVisitPlanEfficiencyTravelTimeAlternation: {
    en: 'The figures beside the carers’ names change between time with clients and travel.',
    fi: 'Hoitajan nimen vieressä vuorottelevat välitön työaika ja matka.',
  },
  optimizationPythonEnabled: { en: 'Smart assignment is offered.', fi: 'Älykäs jako on käytössä.' },
  enableManagerLimitedTeams: {
    en: 'Managers can be limited to some teams.',
    fi: 'Esihenkilölle voi antaa vain osan tiimeistä.',
  },
  enableClientAccessLog: {
    en: 'Administrators can see who has read a client’s record.',
    fi: 'Pääkäyttäjä näkee, kuka on lukenut asiakkaan tietoja.',
  },
  enableVisitSummaryReport: {
    en: 'The reports have a summary of visits.',
    fi: 'Raporteissa on käyntien yhteenveto.',
  },
  enableProductReport: {
    en: 'The reports list visits by product.',
    fi: 'Raporteissa on käynnit tuotteittain.',
  },
  PSOPIntegrationEnabled: { en: 'Service vouchers are in use.', fi: 'Palvelusetelit ovat käytössä.' },
  contactViewShowMessageInput: {
    en: 'Contacts can write in the diary.',
    fi: 'Yhteyshenkilö voi kirjoittaa päiväkirjaan.',
  },
  renderFirstnamesBeforeLastname: {
    en: 'Names begin with the first name.',
    fi: 'Nimissä etunimi on ensin.',
  },
  intercomEnabled: { en: 'The help centre has a chat.', fi: 'Ohjeissa on keskustelu.' },
  userFeedbackDisabled: { en: 'Nobody is asked for feedback.', fi: 'Käyttäjiltä ei kysytä palautetta.' },
  demo: {
    en: 'Clients without diagnoses and risks show samples of them.',
    fi: 'Jos asiakkaalla ei ole diagnooseja tai riskejä, niistä näkyy esimerkkejä.',
  },
  refuseOverlaps: {
    en: 'A carer can’t be given two visits at the same time.',
    fi: 'Hoitajalle ei voi antaa kahta käyntiä samaan aikaan.',
  },
  clientCoordinatorEnabled: {
    en: 'Client coordinators can be added.',
    fi: 'Asiakaskoordinaattoreita voi lisätä.',
  },
  messageCenter: { en: 'Messages can be sent to carers.', fi: 'Hoitajille voi lähettää viestejä.' },

  mobileVisitPollCycleSec: {
    en: 'How often the phone asks for changed visits.',
    fi: 'Miten usein puhelin hakee muuttuneet käynnit.',
  },
  mobileWorkShiftPollCycleSec: {
    en: 'How often the phone asks for changed work shifts.',
    fi: 'Miten usein puhelin hakee muuttuneet työvuorot.',
  },
  mobileSaveQueueInterval: {
    en: 'After what time the phone tries again to send.',
    fi: 'Minkä ajan kuluttua puhelin yrittää lähettää uudelleen.',
  },
  visitPlanPollCycleSec: {
    en: 'How often the planning board asks for changes.',
    fi: 'Miten usein suunnittelunäkymä hakee muutokset.',
  },
  notificationPollCycleSec: {
    en: 'How often new notifications are asked for.',
    fi: 'Miten usein uudet ilmoitukset haetaan.',
  },
  clientCacheValidityTime: {
    en: 'How long the phone keeps a client’s record before it asks anew.',
    fi: 'Miten kauan asiakkaan tiedot ovat puhelimessa ennen uutta hakua.',
  },
  visitMaxDistance: {
    en: 'Up to this distance a carer counts as at the client’s.',
    fi: 'Tähän etäisyyteen asti hoitaja on asiakkaan luona.',
  },
  lateWindowAlarm: {
    en: 'After this time a visit that isn’t started counts as late.',
    fi: 'Tämän ajan jälkeen aloittamaton käynti on myöhässä.',
  },
  workSlotMinDurationHoursForLunchBreak: {
    en: 'From this length on a work shift has a lunch break.',
    fi: 'Tämän pituisessa työvuorossa on ruokatauko.',
  },
  defaultLunchbreakDuration: { en: 'Length of the lunch break.', fi: 'Ruokatauon pituus.' },
  visitCopyNumberOfDaysToLookFor: {
    en: 'How far back earlier days are searched for suggestions.',
    fi: 'Miten kaukaa aiempia päiviä haetaan ehdotuksiin.',
  },
  visitCopyNumberOfSuggestionsToShow: {
    en: 'How many earlier days are suggested.',
    fi: 'Miten monta aiempaa päivää ehdotetaan.',
  },
  notifyCertificationExpiryWindow: {
    en: 'So long before a certification expires the office is told.',
    fi: 'Näin paljon ennen pätevyyden vanhenemista tulee ilmoitus.',
  },
  notifyServiceEndWindow: {
    en: 'So long before a client’s service ends the office is told.',
    fi: 'Näin paljon ennen asiakkaan palvelun päättymistä tulee ilmoitus.',
  },
  daysBeforeCareplanReviewDue: {
    en: 'So long before a care plan is due for review the office is told.',
    fi: 'Näin paljon ennen hoitosuunnitelman tarkistusta tulee ilmoitus.',
  },
  userFeedbackFrequencyDays: {
    en: 'After this time somebody is asked for feedback again.',
    fi: 'Tämän ajan kuluttua palautetta kysytään uudelleen.',
  },

  customLinks: {
    en: 'Links in the user menu: name;address,name;address',
    fi: 'Käyttäjävalikon linkit: nimi;osoite,nimi;osoite',
  },
  filteredServices: {
    en: 'Services that carers can’t add to a visit: their ids, such as 12,15',
    fi: 'Palvelut, joita hoitaja ei voi lisätä käynnille: tunnukset, kuten 12,15',
  },
  specialServicesOnMobile: {
    en: 'The service that every visit has on the phone: its id.',
    fi: 'Palvelu, joka on puhelimessa jokaisella käynnillä: sen tunnus.',
  },
  hiddenClientFieldsMobile: {
    en: 'Parts of the client’s record that the phone hides, with commas.',
    fi: 'Asiakkaan tiedot, joita puhelin ei näytä, pilkuin.',
  },
  clientMessageTypes: {
    en: 'Kinds of diary notes about clients, with commas; “null” allows none.',
    fi: 'Asiakkaiden päiväkirjamerkintöjen lajit pilkuin; ”null” sallii tyhjän.',
  },
  carerMessageTypes: {
    en: 'Kinds of diary notes about carers, with commas; “null” allows none.',
    fi: 'Hoitajien päiväkirjamerkintöjen lajit pilkuin; ”null” sallii tyhjän.',
  },
  contactMessageTypes: {
    en: 'Kinds of diary notes by contacts, with commas; “null” allows none.',
    fi: 'Yhteyshenkilöiden päiväkirjamerkintöjen lajit pilkuin; ”null” sallii tyhjän.',
  },
  importantClientFields: {
    en: 'Fields of clients that should be filled in, as JSON: {"name": ["phone"]}',
    fi: 'Asiakkaan kentät, jotka pitäisi täyttää, JSON-muodossa: {"nimi": ["phone"]}',
  },
  importantCarerFields: {
    en: 'Fields of carers that should be filled in, as JSON: {"name": ["email"]}',
    fi: 'Hoitajan kentät, jotka pitäisi täyttää, JSON-muodossa: {"nimi": ["email"]}',
  },
  mobileNotificationVisitStartMomentsMin: {
    en: 'When the phone reminds of a visit’s start, in minutes: -15,-5,0, or off',
    fi: 'Milloin puhelin muistuttaa käynnin alusta, minuutteina: -15,-5,0 tai off',
  },
  mobileNotificationVisitEndMomentsMin: {
    en: 'When the phone reminds of a visit’s end, in minutes: -5, or off',
    fi: 'Milloin puhelin muistuttaa käynnin lopusta, minuutteina: -5 tai off',
  },
  carerReplySMSNumber: {
    en: 'The number to which carers can answer a text message.',
    fi: 'Numero, johon hoitaja voi vastata tekstiviestillä.',
  },
  orvelaGraphUrlForClient: {
    en: 'The address of the graph of a client’s activity.',
    fi: 'Asiakkaan aktiivisuuskaavion osoite.',
  },
  orvelaToken: { en: 'The key for that graph.', fi: 'Aktiivisuuskaavion avain.' },

  PSOPUsername: {
    en: 'User name at the service voucher system.',
    fi: 'Käyttäjätunnus palvelusetelijärjestelmässä.',
  },
  PSOPPassword: {
    en: 'Password at the service voucher system. It is never shown.',
    fi: 'Salasana palvelusetelijärjestelmässä. Sitä ei näytetä.',
  },
  PSOPPartIdentifier: {
    en: 'The company’s identifier at the service voucher system.',
    fi: 'Yrityksen tunniste palvelusetelijärjestelmässä.',
  },
  PSOPEmail: {
    en: 'The e-mail address for the service voucher system.',
    fi: 'Palvelusetelijärjestelmän käyttämä sähköpostiosoite.',
  },
  PSOPSendCareNotes: {
    en: 'Care notes go to the service voucher system.',
    fi: 'Hoitomerkinnät lähetetään palvelusetelijärjestelmään.',
  },
  companyFinnishVatId: { en: 'The company’s Finnish VAT number.', fi: 'Yrityksen alv-tunniste.' },
  contactViewHideMessages: {
    en: 'Contacts don’t see the diary notes.',
    fi: 'Yhteyshenkilö ei näe päiväkirjamerkintöjä.',
  },
  reportsShowServiceElements: {
    en: 'Reports of visits have a column for each field of a service.',
    fi: 'Käyntiraporteissa on sarake palvelun joka kentälle.',
  },
  defaultOptimisationMode: {
    en: 'The way in which smart assignment works.',
    fi: 'Älykkään jaon toimintatapa.',
  },
  carerIncrementsEnabled: {
    en: 'Carers have a total of their working time.',
    fi: 'Hoitajilla on työaikakertymä.',
  },
  settingsShowPayerTypeIdentifier: {
    en: 'Invoice contacts show their identifier.',
    fi: 'Laskutusyhteystiedoilla näkyy tunniste.',
  },
  carerSuggestEmployeeId: {
    en: 'A new carer is offered the next employee number.',
    fi: 'Uudelle hoitajalle ehdotetaan seuraavaa työntekijänumeroa.',
  },
  saturnUseOnlyPayerTypeIdentifier: {
    en: 'Invoicing takes only the identifier of the invoice contact.',
    fi: 'Laskutus käyttää vain laskutusyhteystiedon tunnistetta.',
  },
  xeroIntegrationEnabled: {
    en: 'Invoices go to the Xero accounting service.',
    fi: 'Laskut siirtyvät Xero-kirjanpitoon.',
  },
} satisfies Texts
