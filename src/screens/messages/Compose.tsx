import { Paper } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { ComposeForm } from './ComposeForm'

declare module '../../common/screenProps' {
  interface ScreenProps {
    compose: NoProps
  }
}

/** The page for writing a text message. */
export default observer(function Compose() {
  return (
    <Paper m="lg">
      <ComposeForm />
    </Paper>
  )
})
