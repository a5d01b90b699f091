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
    en: 'Carers choose the product for a new visit.',
    fi: 'Hoitaja valitsee uuden käynnin tuotteen.',
  },
  enableCarerCreateUnassignedVisits: {
    en: 'Carers can create visits that have no carer yet.',
    fi: 'Hoitaja voi luoda käyntejä vailla hoitajaa.',
  },
  mobileShowWorkShiftRowsInVisitList: {
    en: 'The carer’s day lists their work shifts.',
    fi: 'Työvuorot näkyvät hoitajan päivän listassa.',
  },
  mobileShowWorkShiftsInVisitListHeader: {
    en: 'The top of the carer’s day shows their working hours, if it lists work shifts.',
    fi: 'Työaika näkyy hoitajan päivän yläosassa, jos työvuorot näkyvät listassa.',
  },
  mobileReportTravelTime: {
    en: 'Carers who report their mileage also report their travel time.',
    fi: 'Ajomatkat kirjaava hoitaja kirjaa myös matka-ajat.',
  },
  mobileShowTravelReports: { en: 'Carers report their mileage.', fi: 'Hoitaja kirjaa ajomatkat.' },
  enableWorkShiftNotes: {
    en: 'Carers who report their mileage can add notes to a work shift.',
    fi: 'Ajomatkat kirjaava hoitaja voi kirjata työvuorolle myös lisätietoja.',
  },
  visitPausingEnabled: { en: 'Carers can pause a visit.', fi: 'Käynnillä voi pitää tauon.' },
  visitTimeEditDisabled: {
    en: 'Carers can’t change the times of a visit.',
    fi: 'Hoitaja ei voi muuttaa käynnin aikoja.',
  },
  visitCancellingEnabled: { en: 'Carers can cancel a visit.', fi: 'Hoitaja voi perua käynnin.' },
  addServicesToVisits: {
    en: 'Carers can add services to a visit.',
    fi: 'Hoitaja voi lisätä käynnille palveluja.',
  },
  mobileShowVisitType: { en: 'Visits show their product.', fi: 'Käynnillä näkyy sen tuote.' },
  visitEditShowRequiredCompliance: {
    en: 'Visits can require certifications.',
    fi: 'Käynnille voi vaatia pätevyyksiä.',
  },
  visitDistanceVerificationEnabled: {
    en: 'Asks when a visit starts or ends far from the client.',
    fi: 'Kysyy, jos käynti alkaa tai päättyy kaukana asiakkaasta.',
  },
  clientNotesEnabled: {
    en: 'Notes can be pinned to a client.',
    fi: 'Asiakkaalle voi kiinnittää muistiinpanoja.',
  },
  PGDisableCameraCorrectOrientation: {
    en: 'Keeps photos the way the camera turns them. Try this if photos appear sideways.',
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
    en: 'The client’s page on the phone shows their activity.',
    fi: 'Asiakkaan aktiivisuus näkyy puhelimessa.',
  },

  visitPlanningPing: {
    en: 'The planning board updates when others make changes.',
    fi: 'Muiden muutokset päivittyvät suunnittelunäkymään.',
  },
  disableEditingPastVisits: {
    en: 'Past visits can’t be changed on the planning board.',
    fi: 'Menneitä käyntejä ei voi muuttaa suunnittelunäkymässä.',
  },
  allowDeletingVisitsFromPast: { en: 'Past visits can be deleted.', fi: 'Menneitä käyntejä voi poistaa.' },
  visitsUseActualTimeAsBilled: {
    en: 'Visits are billed by their actual time. This also changes the figures for earlier months.',
    fi: 'Käynnistä laskutetaan toteutunut aika. Tämä muuttaa myös aiempien kuukausien lukuja.',
  },
  workSlotLunchBreaks: {
    en: 'The planning board shows lunch breaks.',
    fi: 'Ruokatauot näkyvät suunnittelunäkymässä.',
  },
  visitEditShowAlternativeLocation: {
    en: 'Visits can take place somewhere other than the client’s home.',
    fi: 'Käynnille voi valita muun paikan kuin kodin.',
  },
  enableClientScheduleMultiView: {
    en: 'Calendars can show several weeks.',
    fi: 'Kalenterissa voi näyttää monta viikkoa.',
  },
  enableVisitPlanEfficiencyTravelTimeAlternation: {
    en: 'The figures beside carers’ names alternate between time with clients and travel.',
    fi: 'Hoitajan nimen vieressä vuorottelevat välitön työaika ja matka.',
  },
  optimizationPythonEnabled: { en: 'Smart assignment is available.', fi: 'Älykäs jako on käytössä.' },
  enableManagerLimitedTeams: {
    en: 'Managers can be limited to some teams.',
    fi: 'Esihenkilölle voi antaa vain osan tiimeistä.',
  },
  enableClientAccessLog: {
    en: 'Administrators can see who has viewed a client’s record.',
    fi: 'Pääkäyttäjä näkee, kuka on lukenut asiakkaan tietoja.',
  },
  enableVisitSummaryReport: {
    en: 'Reports include a summary of visits.',
    fi: 'Raporteissa on käyntien yhteenveto.',
  },
  enableProductReport: {
    en: 'Reports include visits by product.',
    fi: 'Raporteissa on käynnit tuotteittain.',
  },
  PSOPIntegrationEnabled: { en: 'Service vouchers are in use.', fi: 'Palvelusetelit ovat käytössä.' },
  contactViewShowMessageInput: {
    en: 'Contacts can write in the diary.',
    fi: 'Yhteyshenkilö voi kirjoittaa päiväkirjaan.',
  },
  renderFirstnamesBeforeLastname: {
    en: 'Names are shown with the first name first.',
    fi: 'Nimissä etunimi on ensin.',
  },
  intercomEnabled: { en: 'The help centre has a chat.', fi: 'Ohjeissa on keskustelu.' },
  userFeedbackDisabled: { en: 'Users are not asked for feedback.', fi: 'Käyttäjiltä ei kysytä palautetta.' },
  demo: {
    en: 'Clients without diagnoses or risks show sample ones.',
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
    en: 'How often the phone checks for changed visits.',
    fi: 'Miten usein puhelin hakee muuttuneet käynnit.',
  },
  mobileWorkShiftPollCycleSec: {
    en: 'How often the phone checks for changed work shifts.',
    fi: 'Miten usein puhelin hakee muuttuneet työvuorot.',
  },
  mobileSaveQueueInterval: {
    en: 'How long the phone waits before it tries to send again.',
    fi: 'Minkä ajan kuluttua puhelin yrittää lähettää uudelleen.',
  },
  visitPlanPollCycleSec: {
    en: 'How often the planning board checks for changes.',
    fi: 'Miten usein suunnittelunäkymä hakee muutokset.',
  },
  notificationPollCycleSec: {
    en: 'How often to check for new notifications.',
    fi: 'Miten usein uudet ilmoitukset haetaan.',
  },
  clientCacheValidityTime: {
    en: 'How long the phone keeps a client’s record before refreshing it.',
    fi: 'Miten kauan asiakkaan tiedot ovat puhelimessa ennen uutta hakua.',
  },
  visitMaxDistance: {
    en: 'How near the client a carer must be to count as there.',
    fi: 'Tähän etäisyyteen asti hoitaja on asiakkaan luona.',
  },
  lateWindowAlarm: {
    en: 'How late a visit can start before it counts as late.',
    fi: 'Tämän ajan jälkeen aloittamaton käynti on myöhässä.',
  },
  workSlotMinDurationHoursForLunchBreak: {
    en: 'How long a work shift must be to include a lunch break.',
    fi: 'Tämän pituisessa työvuorossa on ruokatauko.',
  },
  defaultLunchbreakDuration: { en: 'Length of the lunch break.', fi: 'Ruokatauon pituus.' },
  visitCopyNumberOfDaysToLookFor: {
    en: 'How far back to look for earlier days to copy.',
    fi: 'Miten kaukaa aiempia päiviä haetaan ehdotuksiin.',
  },
  visitCopyNumberOfSuggestionsToShow: {
    en: 'How many earlier days to suggest.',
    fi: 'Miten monta aiempaa päivää ehdotetaan.',
  },
  notifyCertificationExpiryWindow: {
    en: 'Notify the office this long before a certification expires.',
    fi: 'Näin paljon ennen pätevyyden vanhenemista tulee ilmoitus.',
  },
  notifyServiceEndWindow: {
    en: 'Notify the office this long before a client’s service ends.',
    fi: 'Näin paljon ennen asiakkaan palvelun päättymistä tulee ilmoitus.',
  },
  daysBeforeCareplanReviewDue: {
    en: 'Notify the office this long before a care plan review is due.',
    fi: 'Näin paljon ennen hoitosuunnitelman tarkistusta tulee ilmoitus.',
  },
  userFeedbackFrequencyDays: {
    en: 'How long to wait before asking a user for feedback again.',
    fi: 'Tämän ajan kuluttua palautetta kysytään uudelleen.',
  },

  customLinks: {
    en: 'Links in the user menu: name;address,name;address',
    fi: 'Käyttäjävalikon linkit: nimi;osoite,nimi;osoite',
  },
  filteredServices: {
    en: 'IDs of the services that carers can’t add to a visit, such as 12,15',
    fi: 'Palvelut, joita hoitaja ei voi lisätä käynnille: tunnukset, kuten 12,15',
  },
  specialServicesOnMobile: {
    en: 'ID of the service that every visit has on the phone.',
    fi: 'Palvelu, joka on puhelimessa jokaisella käynnillä: sen tunnus.',
  },
  hiddenClientFieldsMobile: {
    en: 'Parts of the client’s record that are hidden on the phone, separated by commas.',
    fi: 'Asiakkaan tiedot, joita puhelin ei näytä, pilkuin.',
  },
  clientMessageTypes: {
    en: 'Types of diary notes about clients, separated by commas. “null” allows notes without a type.',
    fi: 'Asiakkaiden päiväkirjamerkintöjen lajit pilkuin; ”null” sallii tyhjän.',
  },
  carerMessageTypes: {
    en: 'Types of diary notes about carers, separated by commas. “null” allows notes without a type.',
    fi: 'Hoitajien päiväkirjamerkintöjen lajit pilkuin; ”null” sallii tyhjän.',
  },
  contactMessageTypes: {
    en: 'Types of diary notes by contacts, separated by commas. “null” allows notes without a type.',
    fi: 'Yhteyshenkilöiden päiväkirjamerkintöjen lajit pilkuin; ”null” sallii tyhjän.',
  },
  importantClientFields: {
    en: 'Client fields that should be filled in, as JSON: {"name": ["phone"]}',
    fi: 'Asiakkaan kentät, jotka pitäisi täyttää, JSON-muodossa: {"nimi": ["phone"]}',
  },
  importantCarerFields: {
    en: 'Carer fields that should be filled in, as JSON: {"name": ["email"]}',
    fi: 'Hoitajan kentät, jotka pitäisi täyttää, JSON-muodossa: {"nimi": ["email"]}',
  },
  mobileNotificationVisitStartMomentsMin: {
    en: 'When the phone reminds carers that a visit is starting, in minutes: -15,-5,0, or off',
    fi: 'Milloin puhelin muistuttaa käynnin alusta, minuutteina: -15,-5,0 tai off',
  },
  mobileNotificationVisitEndMomentsMin: {
    en: 'When the phone reminds carers that a visit is ending, in minutes: -5, or off',
    fi: 'Milloin puhelin muistuttaa käynnin lopusta, minuutteina: -5 tai off',
  },
  carerReplySMSNumber: {
    en: 'The number carers can reply to by text message.',
    fi: 'Numero, johon hoitaja voi vastata tekstiviestillä.',
  },
  orvelaGraphUrlForClient: {
    en: 'The address of the client activity graph.',
    fi: 'Asiakkaan aktiivisuuskaavion osoite.',
  },
  orvelaToken: { en: 'The key for the client activity graph.', fi: 'Aktiivisuuskaavion avain.' },

  PSOPUsername: {
    en: 'Username for the service voucher system.',
    fi: 'Käyttäjätunnus palvelusetelijärjestelmässä.',
  },
  PSOPPassword: {
    en: 'Password for the service voucher system. It is never shown.',
    fi: 'Salasana palvelusetelijärjestelmässä. Sitä ei näytetä.',
  },
  PSOPPartIdentifier: {
    en: 'The company’s identifier in the service voucher system.',
    fi: 'Yrityksen tunniste palvelusetelijärjestelmässä.',
  },
  PSOPEmail: {
    en: 'Email address for the service voucher system.',
    fi: 'Palvelusetelijärjestelmän käyttämä sähköpostiosoite.',
  },
  PSOPSendCareNotes: {
    en: 'Care notes are sent to the service voucher system.',
    fi: 'Hoitomerkinnät lähetetään palvelusetelijärjestelmään.',
  },
  companyFinnishVatId: { en: 'The company’s Finnish VAT number.', fi: 'Yrityksen alv-tunniste.' },
  contactViewHideMessages: {
    en: 'Contacts can’t see diary notes.',
    fi: 'Yhteyshenkilö ei näe päiväkirjamerkintöjä.',
  },
  reportsShowServiceElements: {
    en: 'Visit reports have a column for each service field.',
    fi: 'Käyntiraporteissa on sarake palvelun joka kentälle.',
  },
  defaultOptimisationMode: {
    en: 'How smart assignment works.',
    fi: 'Älykkään jaon toimintatapa.',
  },
  carerIncrementsEnabled: {
    en: 'Carers have a running total of their working time.',
    fi: 'Hoitajilla on työaikakertymä.',
  },
  settingsShowPayerTypeIdentifier: {
    en: 'Invoice contacts show their identifier.',
    fi: 'Laskutusyhteystiedoilla näkyy tunniste.',
  },
  carerSuggestEmployeeId: {
    en: 'Suggests the next employee number for a new carer.',
    fi: 'Uudelle hoitajalle ehdotetaan seuraavaa työntekijänumeroa.',
  },
  saturnUseOnlyPayerTypeIdentifier: {
    en: 'Invoicing uses only the invoice contact’s identifier.',
    fi: 'Laskutus käyttää vain laskutusyhteystiedon tunnistetta.',
  },
  xeroIntegrationEnabled: {
    en: 'Invoices go to the Xero accounting service.',
    fi: 'Laskut siirtyvät Xero-kirjanpitoon.',
  },
} satisfies Texts
