/** Opens an address beside the app: on a phone in its browser, in a browser in a new tab. */
export const openOutside = (address: string) => void window.open(address, '_blank', 'noopener')
