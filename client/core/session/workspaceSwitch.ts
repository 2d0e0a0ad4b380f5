export interface WorkspaceSwitchOptions {
  /** Not settled while requests run, or have just run. */
  waitForRequests?: boolean
  minimumDurationMs?: number
  idleDurationMs?: number
  timeoutMs?: number
}

export interface WorkspaceSwitchOutcome {
  /** There was nowhere to go. */
  skipped?: boolean
  /** The person has gone on to another workspace meanwhile. */
  cancelled?: boolean
  timedOut?: boolean
}

interface WorkspaceSwitch {
  countRequest: () => () => void
  settle: (outcome: WorkspaceSwitchOutcome) => void
}

let current: WorkspaceSwitch | null = null

/** Tells when the new workspace has come to rest, so that a screen can wait to show it. */
export function beginWorkspaceSwitch(
  workspaceId: string,
  options: WorkspaceSwitchOptions = {},
): Promise<WorkspaceSwitchOutcome> {
  const { waitForRequests = true, minimumDurationMs = 450, idleDurationMs = 300, timeoutMs = 16_000 } = options
  if (!workspaceId.trim()) return Promise.resolve({ skipped: true })
  current?.settle({ cancelled: true })

  return new Promise(resolve => {
    const startedAt = Date.now()
    let pendingRequests = 0
    let idleTimer: ReturnType<typeof setTimeout>
    const settle = (outcome: WorkspaceSwitchOutcome) => {
      clearTimeout(idleTimer)
      clearTimeout(timeoutTimer)
      current = null
      resolve(outcome)
    }
    const awaitRest = () => {
      clearTimeout(idleTimer)
      const rest = Math.max(startedAt + minimumDurationMs - Date.now(), idleDurationMs)
      if (!pendingRequests) idleTimer = setTimeout(settle, rest, {})
    }
    const timeoutTimer = setTimeout(settle, Math.max(timeoutMs, 1000), { timedOut: true })
    const self: WorkspaceSwitch = {
      settle,
      countRequest() {
        if (!waitForRequests) return () => {}
        pendingRequests++
        awaitRest()
        return () => {
          pendingRequests--
          if (current === self) awaitRest()
        }
      },
    }
    current = self
    awaitRest()
  })
}

/** Notes that a request starts, and answers what notes its end. */
export const countRequest = () => current?.countRequest() ?? (() => {})
