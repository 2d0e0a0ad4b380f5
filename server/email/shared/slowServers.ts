const SLOW_MS = 10_000
/** For one workspace, of some twenty. */
const MOST = 10
const MOST_SLOW = 5
const PAUSE_MS = 2000

/**
 * Jobs of one sort that speak to mail servers share some places. A workspace has few of them for servers that take long, or mean to: so
 * it can not stop everybody else's mail.
 */
export function countSlowServers() {
  const running = new Set<{ workspace: string; begun: number }>()
  return {
    /** When to try again, if the workspace has its share already. */
    findPause(workspace: string) {
      const own = [...running].filter(each => each.workspace === workspace)
      const slow = own.filter(({ begun }) => performance.now() - begun > SLOW_MS)
      const isFull = own.length >= MOST || slow.length >= MOST_SLOW
      return isFull ? { after: new Date(Date.now() + PAUSE_MS) } : undefined
    },
    async watch<Result>(workspace: string, work: () => Promise<Result>) {
      const entry = { workspace, begun: performance.now() }
      running.add(entry)
      try {
        return await work()
      } finally {
        running.delete(entry)
      }
    },
  }
}
