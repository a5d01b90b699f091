import { shell } from './device'

/** Opens an address outside the app: in the phone's browser, or in a new tab. */
export const openOutside = (address: string) => void window.open(address, '_blank', 'noopener')

/** Saves a file on the device. The page stays open. */
function download(address: string) {
  const link = document.createElement('a')
  link.href = address
  link.download = ''
  // Another host may have the browser show the file. Without a tab of its own, it would replace the app.
  link.target = '_blank'
  link.click()
}

/**
 * Opens an address outside the app that has to be requested first. Safari opens a new tab only during the user's tap,
 * so the tab opens empty and waits for the address. A download gets no tab, because it would stay empty. Returns whether
 * there was an address.
 */
export async function openOutsideLater(getAddress: () => Promise<string | null>, isDownload: boolean) {
  const tab = shell() || isDownload ? null : window.open('', '_blank')
  const address = await getAddress()
  if (!address) tab?.close()
  else if (tab) {
    tab.opener = null
    tab.location.replace(address)
  } else if (isDownload && !shell()) download(address)
  else openOutside(address)
  return !!address
}
