import { useEffect, useState } from 'react'
import { loadImage } from '../common/files'

/** The address of a picture ("clients/5/imageThumb"); nothing until it is there, or when it can't be had. */
export function usePicture(path: string | null) {
  const [picture, setPicture] = useState<{ path: string; address: string }>()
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
  }, [path])
  return picture?.path === path ? picture?.address : undefined
}
