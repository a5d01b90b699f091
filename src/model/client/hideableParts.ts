/** The parts of a client's record that an organisation can hide on the phone: its tabs, then parts of the first page. */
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
