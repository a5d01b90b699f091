import { version } from '../../package.json'

/** The one version of this build: the pages, the sign-in and the back end that serves them. */
export const uiVersion = `${version}.0`
