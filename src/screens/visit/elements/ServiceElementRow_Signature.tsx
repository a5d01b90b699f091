import { UnstyledButton } from '@mantine/core'
import { IconWritingSign } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { setServiceValue } from '../serviceValues'
import { VisitSignatureEdit } from '../signature/VisitSignatureEdit'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import ownClasses from './ServiceElementRow_Signature.module.css'

/** Somebody signs on the phone's screen. */
export const ServiceElementRow_Signature = observer(function ServiceElementRow_Signature(
  props: ElementRowProps,
) {
  const { element, visit, isReadOnly } = props
  const signature = useServiceValue(props)?.getSignature() ?? ''
  const [isSigning, setIsSigning] = useState(false)
  const name = element.getLocalizedName() ?? ''
  return (
    <>
      <UnstyledButton className={classes.block} disabled={isReadOnly} onClick={() => setIsSigning(true)}>
        <span className="fieldLabel">{name}</span>
        <span className={ownClasses.field} data-editable={!isReadOnly || undefined}>
          {signature ? (
            <img src={signature} alt={name} />
          ) : isReadOnly ? (
            t('visits.signature.no signature')
          ) : (
            <>
              <IconWritingSign /> {t('visits.signature.tap to sign')}
            </>
          )}
        </span>
      </UnstyledButton>
      {isSigning && (
        <VisitSignatureEdit
          signatureData={signature}
          onSave={(next) => setServiceValue(visit, element.id!, next)}
          onClose={() => setIsSigning(false)}
        />
      )}
    </>
  )
})
