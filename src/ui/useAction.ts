import { useRef, useState } from 'react'
import { trackFailedAction } from '../common/errorReports'
import { saveErrorLines } from '../common/errors'
import { showLateFailure } from './toasts'
import { useIsShown } from './useIsShown'

/**
 * Runs a button's action, one press at a time. `run` returns whether the action is done. If it fails, `failure` has a
 * line for each reason. An action returns false if the user has to do something first, such as filling in fields.
 * If the user has left the button meanwhile, a toast tells of the failure.
 */
export function useAction<Given extends unknown[]>(act: (...given: Given) => unknown) {
  const isRunning = useRef(false)
  const isShown = useIsShown()
  const [state, setState] = useState({ isRunning: false, failure: [] as string[] })

  async function run(...given: Given) {
    if (isRunning.current) return false
    isRunning.current = true
    setState({ isRunning: true, failure: [] })
    let failure: string[] = []
    try {
      return (await act(...given)) !== false
    } catch (error) {
      trackFailedAction(error)
      failure = saveErrorLines(error)
      if (failure.length && !isShown.current) showLateFailure(failure)
      return !failure.length
    } finally {
      isRunning.current = false
      setState({ isRunning: false, failure })
    }
  }

  return { ...state, run }
}
