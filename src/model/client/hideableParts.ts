/** What an organisation can hide on the phone of a client's record: its tabs, then parts of the first page. */
export const hideableParts = [
  'Feed',
  'Schedule',
  'Careplan',
  'Medicines',
  'Diagnosis',
  'RiskAssessment',
  'Risks',
  'Laboratory',
  'Activity',
  'FileAttachments',
  'contacts',
  'resuscitationProhibition',
  'conditions',
  'services',
  'accommodationType',
  'personalHobbies',
  'personalContacts',
  'personalGroups',
  'personalWorkHistory',
  'interests',
] as const

export type HideablePart = (typeof hideableParts)[number]
