import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import { regions } from '../regions'

/** Draws the dialogs that `showModal` has opened. */
export const Modals = observer(function Modals() {
  return regions.modals.map(({ name, view }) => <Fragment key={name}>{view}</Fragment>)
})
