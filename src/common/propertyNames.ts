/** The names of the organisation's properties: read them with the functions of `properties`. */

/** The carer's phone, visits and work shifts. */
export const EPropertyMobileCanTakeVisits = 'mobileCanTakeVisits'
export const EPropertyMobileShowWorkShiftsInVisitListHeader = 'mobileShowWorkShiftsInVisitListHeader'
export const EPropertyMobileShowWorkShiftRowsInVisitList = 'mobileShowWorkShiftRowsInVisitList'
export const EPropertyMobileReportTravelTime = 'mobileReportTravelTime'
export const EPropertyMobileShowTravelReports = 'mobileShowTravelReports'
export const EPropertyEnableWorkShiftNotes = 'enableWorkShiftNotes'
/** Seconds; 30 when missing or empty. */
export const EPropertyMobileVisitPollCycleSec = 'mobileVisitPollCycleSec'
/** Seconds; 600 when missing or empty. */
export const EPropertyMobileWorkShiftPollCycleSec = 'mobileWorkShiftPollCycleSec'
/** Seconds until a failed run of the save queue is repeated; 90 when missing. */
export const EPropertyMobileSaveQueueInterval = 'mobileSaveQueueInterval'
/** Minutes; an hour when absent. */
export const EPropertyClientCacheValidityTime = 'clientCacheValidityTime'
export const EPropertyMobileCanCreateEvents = 'mobileCanCreateEvents'
export const EPropertyMobileCanCreateVisits = 'mobileCanCreateVisits'
export const EPropertyVisitCreateAllowVisitType = 'visitCreateAllowVisitType'
export const EPropertyCarerCreateUnassignedVisits = 'enableCarerCreateUnassignedVisits'
export const EPropertyVisitPausingEnabled = 'visitPausingEnabled'
/** Takes precedence over pausing. */
export const EPropertyVisitTimeEditDisabled = 'visitTimeEditDisabled'
export const EPropertyMobileShowVisitType = 'mobileShowVisitType'
export const EPropertyAddServicesToVisits = 'addServicesToVisits'
/** The ids of services that can never be added, separated by commas. */
export const EPropertyFilteredServices = 'filteredServices'
export const EPropertyVisitCancellingEnabled = 'visitCancellingEnabled'
export const EPropertyVisitEditShowAlternativeLocation = 'visitEditShowAlternativeLocation'
export const EPropertyVisitEditShowRequiredCompliance = 'visitEditShowRequiredCompliance'
export const EPropertyClientNotesEnabled = 'clientNotesEnabled'
export const EPropertyVisitDistanceVerificationEnabled = 'visitDistanceVerificationEnabled'
/** Metres; 100 when absent. */
export const EPropertyVisitMaxDistance = 'visitMaxDistance'
/** On with any text. */
export const EPropertyMobileShowEmergencyMessage = 'mobileShowEmergencyMessage'
export const EPropertyEnableTimeZoneCheck = 'enableTimeZoneCheck'
/** Some phones turn their photos the wrong way when asked to correct them. */
export const EPropertyDisableCameraCorrectOrientation = 'PGDisableCameraCorrectOrientation'
export const EFeatureRiskAssessmentFormsEnabled = 'enable-feature-riskAssessmentForms'
export const EFeatureMedicationRepetitionEnabled = 'enable-feature-medicationRepetition'

/** The planning board and visit management. */
/** Seconds; 30 when absent or 0. */
export const EPropertyVisitPlanPollCycleSec = 'visitPlanPollCycleSec'
/** Keeps the planning board up to date with other people's changes. */
export const EPropertyVisitPlanningPing = 'visitPlanningPing'
export const EPropertyNotificationPollCycleSec = 'notificationPollCycleSec'
export const EPropertyVisitsUseActualTimeAsBilled = 'visitsUseActualTimeAsBilled'
export const EPropertyAllowDeletingVisitsFromPast = 'allowDeletingVisitsFromPast'
export const EPropertyClientScheduleMultiView = 'enableClientScheduleMultiView'
export const EPropertyEnableVisitPlanEfficiencyTravelTimeAlternation =
  'enableVisitPlanEfficiencyTravelTimeAlternation'
/** Days; 90 when absent. */
export const EPropertyVisitCopyNumberOfDaysToLookFor = 'visitCopyNumberOfDaysToLookFor'
/** 5 when absent. */
export const EPropertyVisitCopyNumberOfSuggestionsToShow = 'visitCopyNumberOfSuggestionsToShow'
export const EWorkSlotLunchBreaks = 'workSlotLunchBreaks'
/** Minutes. */
export const EDefaultLunchbreakDuration = 'defaultLunchbreakDuration'
/** Hours; 0 when absent. */
export const EWorkSlotMinDurationHoursForLunchBreak = 'workSlotMinDurationHoursForLunchBreak'
export const EPropertyEnablePythonOptimization = 'optimizationPythonEnabled'
/** @public */
export const EPropertyDefaultOptimisationMode = 'defaultOptimisationMode',
  EPropertyCarerIncrementsEnabled = 'carerIncrementsEnabled'

/** The managers' screens, reports and integrations. */
export const EPropertyImportantClientFields = 'importantClientFields'
export const EPropertyImportantCarerFields = 'importantCarerFields'
export const EPropertyManagerLimitedTeams = 'enableManagerLimitedTeams'
export const EPropertyIntercomEnabled = 'intercomEnabled'
export const EPropertyEnableClientAccessLog = 'enableClientAccessLog'
export const EPropertyEnableVisitSummaryReport = 'enableVisitSummaryReport'
export const EPropertyEnableProductReport = 'enableProductReport'
export const EPropertyRenderFirstnamesBeforeLastname = 'renderFirstnamesBeforeLastname'
export const EPropertyPSOPIntegrationEnabled = 'PSOPIntegrationEnabled'
/** The page that shows how a client moves at home. It is on with any text but "false". */
export const EPropertyOrvelaGraphUrlForClient = 'orvelaGraphUrlForClient'
export const EPropertyOrvelaToken = 'orvelaToken'
/** The menu shows the message centre for any text but "false"; its screens need "true" or "1". */
export const EPropertyMessageCenterEnabled = 'messageCenter'
/** The number for carers' replies to text messages. Any text counts. */
export const EPropertyCarerReplySMSNumber = 'carerReplySMSNumber'
/** On with any text but "false". */
export const EPropertyClientCoordinatorEnabled = 'clientCoordinatorEnabled'
/** @public */
export const EPropertySettingsShowPayerTypeIdentifier = 'settingsShowPayerTypeIdentifier',
  EPropertyCarerSuggestEmployeeId = 'carerSuggestEmployeeId',
  EPropertySaturnUseOnlyPayerTypeIdentifier = 'saturnUseOnlyPayerTypeIdentifier',
  EPropertyXeroIntegrationEnabled = 'xeroIntegrationEnabled'

/** The categories of diary notes, by author or subject, separated by commas. "null" allows none. */
export const ESettingsPropertyClientMessageTypes = 'clientMessageTypes'
export const ESettingsPropertyCarerMessageTypes = 'carerMessageTypes'
export const ESettingsPropertyContactMessageTypes = 'contactMessageTypes'
/** @public */
export const ESettingsContactViewHideMessages = 'contactViewHideMessages'
export const ESettingsContactViewShowMessageInput = 'contactViewShowMessageInput'
export const ESettingsHiddenClientFieldsMobile = 'hiddenClientFieldsMobile'
/** On with any text. */
export const ESettingsShowClientActivityTabInMobile = 'mobileShowClientActivityTab'
/** The id of the service that every visit has on the phone. */
export const ESettingsVisitSpecialServiceOnMobile = 'specialServicesOnMobile'
export const ESettingsEditingPastVisitsDisabled = 'disableEditingPastVisits'
/** Minutes after the planned start; 15 when missing. */
export const ESettingsVisitLateAlarmTreshold = 'lateWindowAlarm'
/** Days ahead; 30 when missing. */
export const ESettingsServiceEndingDateKey = 'notifyServiceEndWindow'
export const ESettingsCertificationExpiryDateKey = 'notifyCertificationExpiryWindow'
/** @public */
export const EReportsShowServiceElementsKey = 'reportsShowServiceElements'
export const EUserFeedbackFrequencyDays = 'userFeedbackFrequencyDays'
export const EUserFeedbackDisabled = 'userFeedbackDisabled'
/** Set by a back end that follows `backend/contract.md`. Any other back end only gets requests that it understands. */
export const EPropertyKnowsContract = 'knowsContract'
/** The organisation's own links: "Wiki;https://wiki.example.org,Forms;https://forms.example.org". */
export const ECustomLinksProperty = 'customLinks'

/** The service-voucher system. Its password can be set but never read. @public */
export const ESettingsPropertyPSOPUsername = 'PSOPUsername'
export const ESettingsPropertyPSOPPassword = 'PSOPPassword'
/** @public */
export const ESettingsPropertyPSOPPartIdentifier = 'PSOPPartIdentifier',
  ESettingsPropertyPSOPEmail = 'PSOPEmail',
  ESettingsPropertyPSOPSendCareNotes = 'PSOPSendCareNotes',
  ESettingsPropertyCompanyFinnishVatId = 'companyFinnishVatId'

/** Preferences of a user: read them with the functions of `userProperties`. @public */
export const EUserPropertyReportingColumnOrder = 'reportingColumnOrder',
  EUserPropertyWorkShiftReportColumns = 'workShiftReportColumns',
  EUserPropertyReportingFormatDurationsToHours = 'reportingFormatDurationsToHours',
  EUserPropertyReportingDoubleUpVisitsOnSeparateRows = 'doubleUpVisitsOnSeparateRows',
  EUserPropertyOptimizationValue = 'optimizationValue',
  EUserPropertyVisitSummaryReportColumns = 'visitSummaryReportColumns',
  EUserPropertyCustomVisitReportCustomFilters = 'customVisitReportCustomFilters'
export const EUserPropertyDefaultOptimizationSelection = 'defaultOptimizationSelection'
