import { observable, runInAction } from 'mobx'
import { vl } from '../vl'

/** The open question whether to drop unsaved changes. The shell renders it. */
export const leaveQuestion = observable(
  { answer: null as ((leave: boolean) => void) | null },
  {},
  { deep: false },
)

/**
 * Whether the user may leave the current screen: at once if nothing is unsaved, otherwise as they answer. Changes that
 * are being saved are waited for first. A question that is closed without an answer, or replaced by another, counts as
 * "stay".
 */
export function mayLeave(): true | Promise<boolean> {
  if (!vl.dirty) return true
  return vl.dirty.settled ? vl.dirty.settled().then(() => !vl.dirty || askToLeave()) : askToLeave()
}

function askToLeave(): Promise<boolean> {
  leaveQuestion.answer?.(false)
  return new Promise((resolve) => {
    const answer = (leave: boolean) => {
      if (leaveQuestion.answer === answer) runInAction(() => (leaveQuestion.answer = null))
      resolve(leave)
    }
    runInAction(() => (leaveQuestion.answer = answer))
  })
}
