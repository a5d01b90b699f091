import { isValidElement } from 'react'
import { expect, it } from 'vitest'
import { regions, setContent } from '../regions'
import { ask } from './ask'
import type { DialogProps } from './Dialog'

function openQuestion() {
  const view = regions.modals.at(-1)?.view
  if (!isValidElement<DialogProps>(view)) throw new Error('No question is open')
  return view.props
}
const question = { title: 'Delete visit?', action: 'Delete' }

it('answers true only once the work is done', async () => {
  const answer = ask({ ...question, onAction: () => Promise.resolve() })
  await openQuestion().onAction!()
  openQuestion().onClose()
  expect(await answer).toBe(true)

  const failed = ask({ ...question, onAction: () => Promise.reject(new Error('No answer')) })
  await expect(openQuestion().onAction!()).rejects.toThrow('No answer')
  expect(regions.modals).toHaveLength(1)
  openQuestion().onClose()
  expect(await failed).toBe(false)
})

it('answers false when another question or screen replaces it', async () => {
  const first = ask(question)
  const second = ask(question)
  expect(await first).toBe(false)
  setContent(null)
  expect(await second).toBe(false)
  expect(regions.modals).toHaveLength(0)
})

it('closes only itself when its answer comes after the user has left', () => {
  void ask(question)
  const left = openQuestion()
  setContent(null)
  void ask(question)
  left.onClose()
  expect(regions.modals).toHaveLength(1)
})
