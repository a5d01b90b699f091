import { Text } from '@mantine/core'
import type { ReactNode } from 'react'
import { showModal } from '../regions'
import { Dialog, type DialogProps } from './Dialog'

interface Question extends Pick<DialogProps, 'action' | 'onAction' | 'isDangerous' | 'cancel'> {
  title: string
  text?: ReactNode
  action: string
}

/**
 * Asks the user to confirm something:
 * `if (await ask({ title, action: t('functions.delete'), isDangerous: true })) ...`. Put anything that takes time into
 * `onAction`: the question stays open until it is done, and says so if it fails.
 */
export function ask({ title, text, ...dialog }: Question) {
  return new Promise<boolean>((resolve) => {
    let isDone = false
    const onAction = async () => {
      const answer = await dialog.onAction?.()
      isDone = answer !== false
      return answer
    }
    const close = showModal(
      <Dialog closeOnClickOutside title={title} {...dialog} onAction={onAction} onClose={() => close()}>
        {text && <Text>{text}</Text>}
      </Dialog>,
      'question',
      () => resolve(isDone),
    )
  })
}

/**
 * For a question with several answers: the buttons of the dialog that `draw` returns call `answer`. Resolves with null if it
 * closes without an answer.
 */
export function askWith<Answer>(name: string, draw: (answer: (given: Answer | null) => void) => ReactNode) {
  return new Promise<Answer | null>((resolve) => {
    let given: Answer | null = null
    const answer = (value: Answer | null) => {
      given = value
      close()
    }
    const close = showModal(draw(answer), name, () => resolve(given))
  })
}
