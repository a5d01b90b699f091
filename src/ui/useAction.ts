import { useRef, useState } from 'react'
import { trackFault } from '../common/errorReports'
import { saveErrorLines } from '../common/errors'

/**
 * What a button does, one press at a time. `run` answers whether it is done; a failure is told in `failure`, a line for
 * each reason. An action that answers false was not ready to be done (fields to fill in).
 */
export function useAction(act: () => unknown) {
  const isRunning = useRef(false)
  const [state, setState] = useState({ isRunning: false, failure: [] as string[] })

  async function run() {
    if (isRunning.current) return false
    isRunning.current = true
    setState({ isRunning: true, failure: [] })
    let failure: string[] = []
    try {
      return (await act()) !== false
    } catch (error) {
      trackFault(error)
      failure = saveErrorLines(error)
      return !failure.length
    } finally {
      isRunning.current = false
      setState({ isRunning: false, failure })
    }
  }

  return { ...state, run }
}
