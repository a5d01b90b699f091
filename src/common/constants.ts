/** The program's vocabulary: these texts reach the back end, the stored settings and the translation keys. */

export const ELanguageFI = 'fi-FI'
export const ELanguageEN = 'en-US'

export const EUserRoleSystemAdmin = 'ROLE_SYSTEM_ADMIN'
export const EUserRoleSuperAdmin = 'ROLE_SUPERADMIN'
export const EUserRoleAdmin = 'ROLE_ADMIN'
export const EUserRoleManager = 'ROLE_MANAGER'
export const EUserRoleEnquiryAdmin = 'ROLE_ENQUIRYADMIN'
export const EUserRoleCarer = 'ROLE_CARER'
export const EUserRoleContact = 'ROLE_CONTACT'
export const EUserRoleClientCoordinator = 'ROLE_CLIENT_COORDINATOR'

export const ECountryCodeFI = 'FI'
export const ECountryCodeUK = 'GB'
export const ECountryCodeUK_NIR = 'GB-NIR'
export const ECountryCodeIE = 'IE'
export const ECountryCodeUKIE = 'UKIE'
/** The countries with date formats of their own. */
export const ELocalizedCountryCodes = [ECountryCodeFI, ECountryCodeUK, ECountryCodeIE] as const

export const ENurseTravelMethodUnspecified = 'UNSPECIFIED'
export const ENurseTravelMethodCar = 'CAR'
export const ENurseTravelMethodBicycle = 'BICYCLE'
export const ENurseTravelMethodWalking = 'WALKING'
export const EGenderUnspecified = 'UNSPECIFIED'

/** Lengths of time in milliseconds; never a way to reach another calendar day. */
export const TIME_SECOND = 1000
export const TIME_MINUTE = 60 * TIME_SECOND
export const TIME_HOUR = 60 * TIME_MINUTE
export const TIME_DAY = 24 * TIME_HOUR

/** Characters that one text message holds. */
export const SMS_CHARACTER_LIMIT = 67
/** Kilometres in a mile. */
export const MILE_CONVERSION_RATE = 1.609344

/** Comparators; each value is also the key of its label in the texts "comparators". */
export const EComparatorGreaterThan = 'gt'
export const EComparatorLessThan = 'lt'
export const EComparatorEqual = 'eq'
export const EComparatorNotEqual = 'ne'
export const EComparatorUnknown = 'unknown'
export const EComparatorKnown = 'known'
export const EComparatorStartsWith = 'starts with'
export const EComparatorEndsWith = 'ends with'
export const EComparatorContains = 'contains'
export const EComparatorDoesNotContain = 'does not contain'

/** Dose slots: fields of a medicine's dose counts and of a day's administration record. */
export const EnumMorning = 'morning'
export const EnumAm = 'am'
export const EnumPm = 'pm'
export const EnumEvening = 'evening'
export const EnumNight = 'night'
export const EnumOther = 'other'

/** What a cell of the medication chart shows. */
export const EnumMul = 'MUL'
export const EnumX = 'x'
export const EnumSpace = '\u00a0'
export const EnumMedicineAdministrationCodeNA = 'NA'

/** Codes of administration notes. */
export const EnumMedicineNotAdministered = 'MEDICINE_NOT_ADMINISTERED'
export const EnumMedicineShouldHaveGiven = 'MEDICINE_SHOULD_HAVE_GIVEN'
export const EnumMedicineGivenTooManyTimes = 'MEDICINE_GIVEN_TOO_MANY_TIMES'

/** Tenant properties of the carer's phone, visits and work shifts. Read them with the functions of `properties`. */
export const EPropertyMobileCanTakeVisits = 'mobileCanTakeVisits'
export const EPropertyMobileShowWorkShiftsInVisitListHeader = 'mobileShowWorkShiftsInVisitListHeader'
export const EPropertyMobileShowWorkShiftRowsInVisitList = 'mobileShowWorkShiftRowsInVisitList'
export const EPropertyMobileReportTravelTime = 'mobileReportTravelTime'
export const EPropertyMobileShowTravelReports = 'mobileShowTravelReports'
export const EPropertyEnableWorkShiftNotes = 'enableWorkShiftNotes'
/** Seconds; 30 when missing or empty. */
export const EPropertyMobileVisitPollCycleSec = 'mobileVisitPollCycleSec'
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
export const EPropertyVisitDistanceVerificationEnabled = 'visitDistanceVerificationEnabled'
/** Metres; 100 when absent. */
export const EPropertyVisitMaxDistance = 'visitMaxDistance'
/** On with any text. */
export const EPropertyMobileShowEmergencyMessage = 'mobileShowEmergencyMessage'
export const EPropertyEnableTimeZoneCheck = 'enableTimeZoneCheck'
export const EFeatureRiskAssessmentFormsEnabled = 'enable-feature-riskAssessmentForms'
export const EFeatureMedicationRepetitionEnabled = 'enable-feature-medicationRepetition'

/** Tenant properties of the planning board and of visit management. */
/** Seconds; 30 when absent or 0. */
export const EPropertyVisitPlanPollCycleSec = 'visitPlanPollCycleSec'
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
export const EPropertyDefaultOptimisationMode = 'defaultOptimisationMode'
export const EPropertyCarerIncrementsEnabled = 'carerIncrementsEnabled'

/** Tenant properties of the managers' screens, reports and integrations. */
export const EPropertyImportantClientFields = 'importantClientFields'
export const EPropertyImportantCarerFields = 'importantCarerFields'
export const EPropertyManagerLimitedTeams = 'enableManagerLimitedTeams'
export const EPropertyIntercomEnabled = 'intercomEnabled'
export const EPropertyEnableClientAccessLog = 'enableClientAccessLog'
export const EPropertyEnableVisitSummaryReport = 'enableVisitSummaryReport'
export const EPropertyEnableProductReport = 'enableProductReport'
export const EPropertyRenderFirstnamesBeforeLastname = 'renderFirstnamesBeforeLastname'
export const EPropertyPSOPIntegrationEnabled = 'PSOPIntegrationEnabled'
/** The menu shows the message centre for any text but "false"; its screens ask for a plain flag. */
export const EPropertyMessageCenterEnabled = 'messageCenter'
/** On with any text but "false". */
export const EPropertyClientCoordinatorEnabled = 'clientCoordinatorEnabled'
export const EPropertySettingsShowPayerTypeIdentifier = 'settingsShowPayerTypeIdentifier'
export const EPropertyCarerSuggestEmployeeId = 'carerSuggestEmployeeId'
export const EPropertySaturnUseOnlyPayerTypeIdentifier = 'saturnUseOnlyPayerTypeIdentifier'
export const EPropertyXeroIntegrationEnabled = 'xeroIntegrationEnabled'

/** Preferences of a user. */
export const EUserPropertyReportingColumnOrder = 'reportingColumnOrder'
export const EUserPropertyWorkShiftReportColumns = 'workShiftReportColumns'
export const EUserPropertyReportingFormatDurationsToHours = 'reportingFormatDurationsToHours'
export const EUserPropertyReportingDoubleUpVisitsOnSeparateRows = 'doubleUpVisitsOnSeparateRows'
export const EUserPropertyOptimizationValue = 'optimizationValue'
export const EUserPropertyVisitSummaryReportColumns = 'visitSummaryReportColumns'
export const EUserPropertyCustomVisitReportCustomFilters = 'customVisitReportCustomFilters'
export const EUserPropertyDefaultOptimizationSelection = 'defaultOptimizationSelection'
