import { version } from '../../package.json'

/** The version of this build, shared by the pages, the sign-in and the back end that serves them. */
export const uiVersion = `${version}.0`
