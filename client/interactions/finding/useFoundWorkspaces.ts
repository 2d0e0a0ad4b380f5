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

/**
 * Workspaces whose name fits what somebody types. Before that these are such as are close: people of this one are there too. What
 * was found before stays until there is something newer.
 */
export function useFoundWorkspaces(purpose: keyof typeof searches, workspace_id: string, typed: string) {
  const query = typed.trim()
  const [found, setFound] = useState<Found>()
  const [attempt, setAttempt] = useState(0)
  const key = `${query} ${attempt}`

  const isWanted = !!query || purpose === 'connect'
  useEffect(() => {
    if (!isWanted) return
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
  }, [purpose, workspace_id, query, key, isWanted])

  return {
    workspaces: (isWanted && found?.workspaces) || [],
    isLoading: isWanted && found?.key !== key,
    error: isWanted ? found?.error : undefined,
    retry: () => setAttempt(attempt + 1),
  }
}
