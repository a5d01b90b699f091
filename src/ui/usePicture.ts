import { useEffect, useState } from 'react'
import { vent } from '../common/events'
import { loadImage } from '../common/files'

/** The address of a picture ("clients/5/imageThumb"); nothing until it is there, or when it can't be had. */
export function usePicture(path: string | null) {
  const [picture, setPicture] = useState<{ path: string; address: string }>()
  const [signIns, setSignIns] = useState(0)
  // Behind the lock screen of a phone the back end may have given none.
  useEffect(() => vent.on('login:onlineRestored', () => setSignIns((count) => count + 1)), [])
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
  }, [path, signIns])
  if (!picture || picture.path !== path) return undefined
  // The browser asks again only for another address.
  return signIns && !picture.address.startsWith('blob:') ? `${picture.address}#${signIns}` : picture.address
}
