import { PasswordInput, type PasswordInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'

/** A field for a password, whose eye has a name in the user's language. */
export const PasswordField = observer(function PasswordField(props: PasswordInputProps) {
  return (
    <PasswordInput
      visibilityToggleButtonProps={{ 'aria-label': t('login.show password') }}
      visibilityToggleFocusable
      {...props}
    />
  )
})
