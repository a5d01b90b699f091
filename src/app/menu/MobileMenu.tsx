/** The carer's side menu. */
export const MobileMenu = () => null
