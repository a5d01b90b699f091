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
/** Seconds after which a failed pass of the save queue is repeated; 90 when missing. */
export const EPropertyMobileSaveQueueInterval = 'mobileSaveQueueInterval'
/** Minutes; an hour when absent. */
export const EPropertyClientCacheValidityTime = 'clientCacheValidityTime'
export const EPropertyMobileCanCreateEvents = 'mobileCanCreateEvents'
export const EPropertyMobileCanCreateVisits = 'mobileCanCreateVisits'
export const EPropertyVisitCreateAllowVisitType = 'visitCreateAllowVisitType'
export const EPropertyCarerCreateUnassignedVisits = 'enableCarerCreateUnassignedVisits'
export const EPropertyVisitPausingEnabled = 'visitPausingEnabled'
/** Wins over pausing. */
export const EPropertyVisitTimeEditDisabled = 'visitTimeEditDisabled'
export const EPropertyMobileShowVisitType = 'mobileShowVisitType'
export const EPropertyAddServicesToVisits = 'addServicesToVisits'
/** Ids that are never offered for adding, parted by commas. */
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
/** Some phones turn their photographs wrongly when they are asked to correct them. */
export const EPropertyDisableCameraCorrectOrientation = 'PGDisableCameraCorrectOrientation'
export const EFeatureRiskAssessmentFormsEnabled = 'enable-feature-riskAssessmentForms'
export const EFeatureMedicationRepetitionEnabled = 'enable-feature-medicationRepetition'

/** The planning board and visit management. */
/** Seconds; 30 when absent or 0. */
export const EPropertyVisitPlanPollCycleSec = 'visitPlanPollCycleSec'
/** The planning board follows what others change. */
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
/** The page that draws how a client moves at home; on with any text but "false". */
export const EPropertyOrvelaGraphUrlForClient = 'orvelaGraphUrlForClient'
export const EPropertyOrvelaToken = 'orvelaToken'
/** The menu shows the message centre for any text but "false"; its screens ask for a plain flag. */
export const EPropertyMessageCenterEnabled = 'messageCenter'
/** The number at which carers can answer a text message; any text counts. */
export const EPropertyCarerReplySMSNumber = 'carerReplySMSNumber'
/** On with any text but "false". */
export const EPropertyClientCoordinatorEnabled = 'clientCoordinatorEnabled'
/** @public */
export const EPropertySettingsShowPayerTypeIdentifier = 'settingsShowPayerTypeIdentifier',
  EPropertyCarerSuggestEmployeeId = 'carerSuggestEmployeeId',
  EPropertySaturnUseOnlyPayerTypeIdentifier = 'saturnUseOnlyPayerTypeIdentifier',
  EPropertyXeroIntegrationEnabled = 'xeroIntegrationEnabled'

/** Categories of diary notes by who writes them or about whom: commas, "null" allows none. */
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
/** Sent by a back end that answers as `backend/contract.md` has it. All others are asked only what each of them understands. */
export const EPropertyKnowsContract = 'knowsContract'
/** Links of the organisation's own: "Wiki;https://wiki.example.org,Forms;https://forms.example.org". */
export const ECustomLinksProperty = 'customLinks'

/** The service-voucher system. Its password can be set, and is never read back. @public */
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
