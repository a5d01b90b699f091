import { observer } from 'mobx-react-lite'
import { hideModal, regions } from '../regions'
import { ScreenBoundary } from '../ScreenBoundary'
import { DialogFailure, DialogFrame } from './DialogFrame'

/** Draws the dialogs opened by `showModal`. */
export const Modals = observer(function Modals() {
  return regions.modals.map(({ name, view }) => {
    const close = () => hideModal(name)
    const failure = (
      <DialogFrame onClose={close}>
        <DialogFailure onClose={close} />
      </DialogFrame>
    )
    return (
      <ScreenBoundary key={name} instead={failure}>
        {view}
      </ScreenBoundary>
    )
  })
})
