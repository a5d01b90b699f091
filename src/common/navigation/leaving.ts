import { observable, runInAction } from 'mobx'
import { vl } from '../vl'

/** The open question whether unsaved changes may go. The shell draws it. */
export const leaveQuestion = observable(
  { answer: null as ((leave: boolean) => void) | null },
  {},
  { deep: false },
)

/**
 * Whether the present screen may be left: at once without unsaved changes, else as the user answers. What is on its way to the
 * back end is waited for first. A question that is closed without an answer, or asked anew, counts as "stay".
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
