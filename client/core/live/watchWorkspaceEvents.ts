import type { Socket } from 'socket.io-client'
import type { BrowserMessages, ServerMessages, Watch, WatchAnswer } from '#common/core/live.ts'

export type LiveSocket = Pick<
  Socket<ServerMessages, BrowserMessages>,
  'id' | 'connected' | 'connect' | 'on' | 'off'
> & {
  timeout: (ms: number) => {
    emit: (event: 'events:watch', watch: Watch, answer: (late: Error | null, result?: WatchAnswer) => void) => unknown
  }
}

interface WorkspaceWatch {
  getWorkspaceId: () => string | null
  /** The watch of this workspace is (again) in place, or the server can not say what the browser has missed. */
  onReady: (workspaceId: string, answer: WatchAnswer) => void
  /** The server does not let this browser watch the workspace: the person may have been taken out of it a moment ago. */
  onRefused?: (workspaceId: string) => void
  /** What this browser knows of the workspace already. */
  getSince?: (workspaceId: string) => Watch['since']
  /** From here on all that the server tells is about this workspace. */
  onAnswer?: (workspaceId: string, answer: WatchAnswer) => void
  retryMs?: number
}

const ANSWER_TIMEOUT_MS = 5_000
const RENEWAL_MS = 30_000

/** Keeps the server telling this page what happens in its workspace, through lost connections and changes of workspace. */
export function watchWorkspaceEvents(
  socket: LiveSocket,
  { getWorkspaceId, onReady, onRefused, getSince, onAnswer, retryMs = 2_000 }: WorkspaceWatch,
) {
  let isDisposed = false
  let attempts = 0
  let readyKey = ''
  let refusedKey = ''
  let retry: ReturnType<typeof setTimeout> | undefined

  const currentWorkspace = () => (getWorkspaceId() ?? '').trim()

  function watch(announce = true) {
    clearTimeout(retry)
    const attempt = ++attempts
    const workspaceId = currentWorkspace()
    if (isDisposed || !socket.connected || !workspaceId) return
    const request = { workspaceId, since: getSince?.(workspaceId) }
    socket.timeout(ANSWER_TIMEOUT_MS).emit('events:watch', request, (late, answer) => {
      if (isDisposed || attempt !== attempts || !socket.connected || currentWorkspace() !== workspaceId) return
      const key = `${socket.id}:${workspaceId}`
      if (late || !answer?.ok) {
        retry = setTimeout(watch, retryMs)
        if (late || refusedKey === key) return
        refusedKey = key
        return onRefused?.(workspaceId)
      }
      refusedKey = ''
      const isNew = key !== readyKey
      readyKey = key
      onAnswer?.(workspaceId, answer)
      if (announce || isNew || !answer.isComplete) onReady(workspaceId, answer)
    })
  }

  function recover(announce = true) {
    if (isDisposed) return
    if (socket.connected) watch(announce)
    else socket.connect()
  }

  const announceConnection = () => watch()
  socket.on('connect', announceConnection)
  const renewal = setInterval(() => recover(false), RENEWAL_MS)

  return {
    watch,
    recover,
    dispose: () => {
      isDisposed = true
      attempts++
      clearTimeout(retry)
      clearInterval(renewal)
      socket.off('connect', announceConnection)
    },
  }
}
