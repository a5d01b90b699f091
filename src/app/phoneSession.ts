/** Whether the phone page has signed in here: only that one asks for a login token, and keeps it until the sign-out. */
export const isPhoneSession = () => localStorage.getItem('logintoken') !== null

export const goToPhone = () => location.replace(`/phone${location.hash}`)
