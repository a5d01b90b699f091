import { reaction } from 'mobx'
import { useEffect, useState } from 'react'
import { connection } from '../common/connection'
import { vent } from '../common/events'
import { loadImage, replacedAt } from '../common/files'

/** The addresses of pictures that the browser couldn't load. */
const failed = new Set<string>()
const noteFailure = ({ target }: Event) => target instanceof HTMLImageElement && failed.add(target.src)
// Error events of pictures don't bubble, so listen in the capture phase.
globalThis.addEventListener?.('error', noteFailure, true)

/**
 * The address of a picture ("clients/5/imageThumb"). Undefined until it has loaded, or if it can't be loaded. Observers
 * follow its replacement.
 */
export function usePicture(path: string | null) {
  const [picture, setPicture] = useState<{ path: string; address: string }>()
  const [tries, setTries] = useState(0)
  const version = path && replacedAt(path)
  const tryAgain = () => setTries((count) => count + 1)
  // While the phone was locked, the back end may have refused the picture.
  useEffect(() => vent.on('login:onlineRestored', tryAgain), [])
  useEffect(() => {
    if (!path) return
    let isWanted = true
    let address = ''
    const giveBack = () => address.startsWith('blob:') && URL.revokeObjectURL(address)
    loadImage(path).then(
      (found) => {
        address = found
        if (isWanted) setPicture({ path, address })
        else giveBack()
      },
      () => undefined,
    )
    return () => {
      isWanted = false
      giveBack()
    }
  }, [path, version, tries])
  let shown = picture && picture.path === path ? picture.address : undefined
  // The browser tries again only if the address is different.
  if (shown && tries && !shown.startsWith('blob:')) shown += `#${tries}`
  useEffect(() => {
    if (!path) return undefined
    // Keep a picture that is there: a weak network might not deliver it a second time.
    const isMissing = () => !shown || failed.has(new URL(shown, document.baseURI).href)
    return reaction(
      () => connection.isOffline,
      (isOffline) => !isOffline && isMissing() && tryAgain(),
    )
  }, [path, shown])
  return shown
}
