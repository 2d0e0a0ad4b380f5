import { useEffect, useState } from 'react'
import { isNetworkError } from '#client/core/http/requestErrors.ts'

/** Why something has failed, until it is tried again. A lost connection is forgotten once it is back. */
export function useProblem() {
  const [problem, setProblem] = useState<unknown>()
  useEffect(() => {
    if (!isNetworkError(problem)) return
    const forget = () => setProblem(undefined)
    window.addEventListener('online', forget)
    return () => window.removeEventListener('online', forget)
  }, [problem])
  return [problem, setProblem] as const
}
