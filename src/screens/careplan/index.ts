export { CarePlanTemplateEditor as CareplanSettings } from './CarePlanTemplateEditor'
export { ClientCarePlanTab as CareplanTab } from './ClientCarePlanTab'
export { ClientViewMobileCareplan as MobileCareplanTab } from './ClientViewMobileCareplan'
export { CompactCareplan, useCareplan } from './CompactCareplan'
