import { PasswordInput, type PasswordInputProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'

/** A password field whose eye button has a label in the user's language. */
export const PasswordField = observer(function PasswordField(props: PasswordInputProps) {
  return (
    <PasswordInput
      visibilityToggleButtonProps={{ 'aria-label': t('login.show password') }}
      visibilityToggleFocusable
      {...props}
    />
  )
})
