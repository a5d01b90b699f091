import { trackError } from '../platform/crashReports'

const attribute = 'data-vl-mobile-status-visit-row'

/** Marks the rows of visits, and tells which visits the carer can see. */
export const MobileStatus = {
  getVisitRowUIAttributes: (visitId: number | null) => ({ [attribute]: visitId }),

  getVisibleVisitIds(): number[] {
    try {
      return [...document.querySelectorAll(`[${attribute}]`)].map((row) =>
        Number(row.getAttribute(attribute)),
      )
    } catch (error) {
      trackError(error)
      return []
    }
  },
}
