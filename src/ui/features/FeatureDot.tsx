import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { vl } from '../../common/vl'
import { getUserSettings } from '../../model/sharedData'
import { getDotStyle, isTold } from './announcedFeatures'
import classes from './FeatureDot.module.css'

/** A small dot on the menu entry or button of a new feature, until the user has opened the feature's page once. */
export const FeatureDot = observer(function FeatureDot({ place }: { place: string }) {
  const [isKnown, setKnown] = useState(false)
  const isAsked = isTold() && Boolean(vl.userSettingsCollection)
  useEffect(() => {
    if (!isAsked) return
    // Without the user's settings the app doesn't know what they have seen, so it shows no dot.
    getUserSettings().then(
      () => setKnown(true),
      () => undefined,
    )
  }, [isAsked])
  const style = isAsked && isKnown ? getDotStyle(place) : null
  return style && <span className={classes.dot} style={style} />
})
