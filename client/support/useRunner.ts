import { useRef, useState } from 'react'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'

/** Does something to an open case, and shows it while it runs. Answers whether it has worked. */
export type Run = (work: () => unknown) => Promise<boolean>

/**
 * One thing at a time: what is pressed while another runs is not done later. `onLost` is told when the server does not let the
 * person see the case any more.
 */
export function useRunner(onLost: (error: unknown) => void) {
  const isRunning = useRef(false)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<unknown>()
  const run: Run = async work => {
    if (isRunning.current) return false
    isRunning.current = true
    setBusy(true)
    setError(undefined)
    try {
      await work()
      return true
    } catch (problem) {
      setError(problem)
      if (isRefusedAccess(problem)) onLost(problem)
      return false
    } finally {
      isRunning.current = false
      setBusy(false)
    }
  }
  return { run, busy, error }
}
