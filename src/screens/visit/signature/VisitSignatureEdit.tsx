import { Button } from '@mantine/core'
import { IconChevronLeft } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { t } from '../../../common/texts'
import { track } from '../../../platform/analytics'
import { DialogFrame } from '../../../ui/dialog'
import { SignatureCanvas } from './SignatureCanvas'
import classes from './VisitSignatureEdit.module.css'

interface VisitSignatureEditProps {
  signatureData: string
  /** Called with the picture, or with an empty text when nothing was drawn. */
  onSave: (signatureData: string) => void
  onClose: () => void
}

/** Covers the screen. The signer holds the phone sideways, so everything on an upright screen is turned. */
export const VisitSignatureEdit = observer(function VisitSignatureEdit(props: VisitSignatureEditProps) {
  return (
    <DialogFrame
      fullScreen
      padding={0}
      styles={{ content: { border: 0 } }}
      attributes={{ content: { 'aria-label': t('visits.signature.signature') } }}
      onClose={props.onClose}
    >
      <Editor {...props} />
    </DialogFrame>
  )
})

const Editor = observer(function Editor({ signatureData, onSave, onClose }: VisitSignatureEditProps) {
  const area = useRef<HTMLDivElement>(null)
  const canvas = useRef<SignatureCanvas>(null)
  useEffect(() => {
    const next = new SignatureCanvas({ signatureData })
    canvas.current = next
    area.current!.append(next.getElement())
    return () => next.remove()
  }, [signatureData])

  function save() {
    const next = canvas.current!.getPngDataURL()
    track('visitSignatureEdit', 'save', { dataSize: next.length })
    onSave(next)
    onClose()
  }

  return (
    <div className={classes.editor}>
      <div ref={area} className={classes.area} />
      <div className={classes.buttons}>
        <Button variant="default" leftSection={<IconChevronLeft />} onClick={onClose}>
          {t('functions.close')}
        </Button>
        <Button onClick={save}>{t('functions.save')}</Button>
      </div>
    </div>
  )
})
