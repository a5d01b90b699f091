/** Opens an address outside the app: in the phone's browser, or in a new tab. */
export const openOutside = (address: string) => void window.open(address, '_blank', 'noopener')
