import { useEffect, useState } from 'react'
import { searchWorkspaces, searchWorkspacesToBlock } from '#client/interactions/data.ts'
import type { FoundWorkspace } from '#common/interactions/functions.ts'

/** Whoever types goes on typing. */
const PATIENCE_MS = 200

const searches = { connect: searchWorkspaces, block: searchWorkspacesToBlock }

interface Found {
  key: string
  workspaces: FoundWorkspace[]
  error?: unknown
}

/** Workspaces whose name fits what somebody types. What was found before stays until there is something newer. */
export function useFoundWorkspaces(purpose: keyof typeof searches, workspace_id: string, typed: string) {
  const query = typed.trim()
  const [found, setFound] = useState<Found>()
  const [attempt, setAttempt] = useState(0)
  const key = `${query} ${attempt}`

  useEffect(() => {
    if (!query) return
    let isLate = false
    const timer = setTimeout(async () => {
      const answer = await searches[purpose]({ workspace_id, query }).then(
        workspaces => ({ key, workspaces }),
        (error: unknown) => ({ key, workspaces: [], error }),
      )
      if (!isLate) setFound(answer)
    }, PATIENCE_MS)
    return () => {
      isLate = true
      clearTimeout(timer)
    }
  }, [purpose, workspace_id, query, key])

  return {
    workspaces: (query && found?.workspaces) || [],
    isLoading: !!query && found?.key !== key,
    error: query ? found?.error : undefined,
    retry: () => setAttempt(attempt + 1),
  }
}
