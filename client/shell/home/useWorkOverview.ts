import { useCallback, useEffect, useState } from 'react'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import { getWorkOverview } from '#client/shell/home/data.ts'
import { useToday } from '#client/shell/home/useToday.ts'
import type { WorkOverview } from '#common/home/functions.ts'

/** Changes often come together, as when somebody moves ten tasks. */
const PAUSE_MS = 400

/** How much there is to do in the open workspace. It is counted anew whenever a task changes, here or elsewhere. */
export function useWorkOverview() {
  const today = useToday()
  const [overview, setOverview] = useState<WorkOverview>()
  const [error, setError] = useState<unknown>()

  const load = useCallback(
    async (isFresh: boolean) => {
      try {
        setOverview(await getWorkOverview({ today, __fresh: isFresh }))
        setError(undefined)
      } catch (problem) {
        if (!isAbortError(problem)) setError(problem)
      }
    },
    [today],
  )

  useEffect(() => {
    const connections = new AbortController()
    const { signal } = connections
    let timer: ReturnType<typeof setTimeout> | undefined
    const reload = () => {
      clearTimeout(timer)
      timer = setTimeout(() => void load(true), PAUSE_MS)
    }
    void load(false)
    const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
      if (detail.entity === 'Task' && detail.phase !== 'optimistic') reload()
    }
    window.addEventListener('ririda:entity-changed', hear, { signal })
    window.addEventListener('ririda:realtime-connected', reload, { signal })
    window.addEventListener('ririda:mobile-pull-refresh', reload, { signal })
    return () => {
      connections.abort()
      clearTimeout(timer)
    }
  }, [load])

  return { overview, error, reload: () => void load(true) }
}
