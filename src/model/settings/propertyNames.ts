/** Names of tenant properties, next to those of `common/constants`. */

/** Categories of diary notes by who writes them or about whom: commas, "null" allows none. */
export const ESettingsPropertyClientMessageTypes = 'clientMessageTypes'
export const ESettingsPropertyCarerMessageTypes = 'carerMessageTypes'
export const ESettingsPropertyContactMessageTypes = 'contactMessageTypes'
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
export const EReportsShowServiceElementsKey = 'reportsShowServiceElements'

export const EUserFeedbackFrequencyDays = 'userFeedbackFrequencyDays'
export const EUserFeedbackDisabled = 'userFeedbackDisabled'

/** Links of the organisation's own: "Wiki;https://wiki.example.org,Forms;https://forms.example.org". */
export const ECustomLinksProperty = 'customLinks'

/** The service-voucher system. Its password can be set, and is never read back. */
export const ESettingsPropertyPSOPUsername = 'PSOPUsername'
export const ESettingsPropertyPSOPPassword = 'PSOPPassword'
export const ESettingsPropertyPSOPPartIdentifier = 'PSOPPartIdentifier'
export const ESettingsPropertyPSOPEmail = 'PSOPEmail'
export const ESettingsPropertyPSOPSendCareNotes = 'PSOPSendCareNotes'
export const ESettingsPropertyCompanyFinnishVatId = 'companyFinnishVatId'
