import { TextInput, type TextInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useContext, useState } from 'react'
import { t } from '../../common/texts'
import { fieldMark } from '../fieldMark'
import { setUnread, UnreadTextsContext } from '../unreadTexts'
import { getCountText } from './dosesOf'
import { readDose } from './readDose'

interface DoseFieldProps extends Omit<TextInputProps, 'value' | 'onChange'> {
  /** The path of the dose in its form. */
  'data-path': string
  value: number | null
  onChange: (dose: number | null) => void
}

/**
 * How many pieces are given. Left, it shows what will be stored; what is no dose stays, marked, and keeps the form from
 * being saved.
 */
export const DoseField = observer(function DoseField({ value, onChange, ...input }: DoseFieldProps) {
  const texts = useContext(UnreadTextsContext)!
  const [typed, setTyped] = useState<string | null>(null)
  const path = input['data-path']
  const stored = getCountText(value)
  const unread = texts.get(path)

  function takeTyped() {
    if (typed === null) return
    const dose = readDose(typed)
    if (dose === undefined)
      setUnread(texts, path, { text: typed, reason: t('clients.medicines.enter a dose'), over: stored })
    else {
      setUnread(texts, path, null)
      onChange(dose)
    }
    setTyped(null)
  }

  return (
    <TextInput
      inputMode="decimal"
      autoComplete="off"
      {...input}
      {...(unread && { ...fieldMark({ error: unread.reason }), 'data-unread': true })}
      value={typed ?? unread?.text ?? stored}
      onChange={(event) => setTyped(event.currentTarget.value)}
      onBlur={(event) => {
        takeTyped()
        input.onBlur?.(event)
      }}
      onKeyDown={(event) => event.key === 'Enter' && takeTyped()}
    />
  )
})
