import { Button, Input } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { Model } from '../../../model/Model'
import { PasswordField } from '../../PasswordField'
import type { Form } from '../Form'

interface SecretFieldProps {
  form: Form<Model<any>>
  path: string
  label: string
  isNumeric?: boolean
  /** Says what happens without one. */
  hint?: string
}

/**
 * A new password or PIN. The field appears only when the user presses the button, because browsers fill the user's own
 * password into a visible one. A new person needs a password, so for them the field is visible at once.
 */
export const SecretField = observer(function SecretField({
  form,
  path,
  label,
  isNumeric,
  hint,
}: SecretFieldProps) {
  const [isWanted, setWanted] = useState(false)
  if (!isWanted && !form.get(path) && !form.problems[path] && !form.draft.isNew())
    return (
      <>
        <Button variant="default" mt={24} onClick={() => setWanted(true)}>
          {label}
        </Button>
        {hint && <Input.Description mt={4}>{hint}</Input.Description>}
      </>
    )
  return (
    <PasswordField
      {...form.text(path)}
      label={label}
      description={hint}
      autoComplete="new-password"
      inputMode={isNumeric ? 'numeric' : undefined}
      autoFocus={isWanted}
    />
  )
})
