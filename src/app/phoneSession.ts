/**
 * Whether a user has signed in to the phone page in this browser. Only that page requests a login token, and keeps it
 * until the sign-out.
 */
export const isPhoneSession = () => localStorage.getItem('logintoken') !== null

export const goToPhone = () => location.replace(`/phone${location.hash}`)
