import { reaction } from 'mobx'
import { useEffect, useState } from 'react'
import { connection } from '../common/connection'
import { vent } from '../common/events'
import { loadImage } from '../common/files'

/** The addresses of pictures that the browser couldn't load. */
const failed = new Set<string>()
const noteFailure = ({ target }: Event) => target instanceof HTMLImageElement && failed.add(target.src)
// Such an event reaches nobody above its picture but those who listen on the way down.
globalThis.addEventListener?.('error', noteFailure, true)

/** The address of a picture ("clients/5/imageThumb"); nothing until it is there, or when it can't be had. */
export function usePicture(path: string | null) {
  const [picture, setPicture] = useState<{ path: string; address: string }>()
  const [tries, setTries] = useState(0)
  const tryAgain = () => setTries((count) => count + 1)
  // Behind the lock screen of a phone the back end may have given none.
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
  }, [path, tries])
  let shown = picture && picture.path === path ? picture.address : undefined
  // The browser asks again only for another address.
  if (shown && tries && !shown.startsWith('blob:')) shown += `#${tries}`
  useEffect(() => {
    if (!path) return undefined
    // What is there stays: a weak network might not bring it a second time.
    const isMissing = () => !shown || failed.has(new URL(shown, document.baseURI).href)
    return reaction(
      () => connection.isOffline,
      (isOffline) => !isOffline && isMissing() && tryAgain(),
    )
  }, [path, shown])
  return shown
}
