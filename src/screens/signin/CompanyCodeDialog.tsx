import { TextInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { t } from '../../common/texts'
import { AlertArea } from '../../ui/AlertArea'
import { Dialog } from '../../ui/dialog'
import { changeBackend, companyCode, defaultCompanyCode } from './companyCode'

interface CompanyCodeDialogProps {
  onChange: (code: string) => void
  onClose: () => void
}

/** Chooses the organisation whose back end the phone works with. */
export const CompanyCodeDialog = observer(function CompanyCodeDialog({
  onChange,
  onClose,
}: CompanyCodeDialogProps) {
  const [code, setCode] = useState(() => (companyCode() === defaultCompanyCode ? '' : companyCode()))
  const [failure, setFailure] = useState('')
  const probe = useRef<AbortController>(null)

  function close() {
    probe.current?.abort()
    onClose()
  }

  async function set() {
    setFailure('')
    probe.current = new AbortController()
    const result = await changeBackend(code.trim(), probe.current.signal)
    if (result === 'changed') onChange(code.trim())
    else
      setFailure(
        t(result === 'no network' ? 'general.network connection lost' : 'login.backend not resolved'),
      )
    return result === 'changed'
  }

  return (
    <Dialog
      title={t('login.set company code')}
      action={t('functions.set')}
      onAction={set}
      canStop
      onClose={close}
    >
      <TextInput
        aria-label={t('login.set company code')}
        placeholder={t('general.backend')}
        inputMode="url"
        autoCapitalize="none"
        autoCorrect="off"
        value={code}
        onChange={(event) => setCode(event.currentTarget.value)}
      />
      <AlertArea>{failure}</AlertArea>
    </Dialog>
  )
})
