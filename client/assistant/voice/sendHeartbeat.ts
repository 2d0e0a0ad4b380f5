import { apiBase } from '#client/core/http/resolveApiUrl.ts'

interface Heartbeat {
  state?: 'JOINING' | 'LISTENING' | 'RECONNECTING'
  error?: string
  finishEmpty?: boolean
  finished?: boolean
  release?: boolean
}

/** Tells the server how the assistant is doing in a meeting. It goes without the account of whoever has this browser. */
export async function sendHeartbeat(worker_token: string, report: Heartbeat) {
  const answer = await fetch(`${apiBase}/assistant/worker/heartbeat`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ ...report, worker_token }),
    signal: AbortSignal.timeout(12_000),
    keepalive: true,
  })
  if (!answer.ok) throw new Error(`Worker heartbeat failed (${answer.status})`)
  return (await answer.json()) as { stop: boolean }
}
