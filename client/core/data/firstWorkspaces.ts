import { request } from '#client/core/http/httpClient.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What has changed since then the server tells in any case: see `connectRealtime`. */
const RECENT_MS = 1000

let first:
  | { token: string; start: number; asking: AbortController; answer: Promise<RecordOf<'Workspace'>[]> }
  | undefined

/** Most pages show nothing without them: they come while the code of the first page is still on its way. */
export function askForWorkspaces() {
  const asking = new AbortController()
  const answer = request<RecordOf<'Workspace'>[]>('GET', '/workspaces', undefined, undefined, { signal: asking.signal })
  first = { token: accessTokenStore.get(), start: performance.now(), asking, answer }
  first.answer.catch(() => {}) // whoever needs them asks again
}

/** What came of that, once, for whoever is still signed in. `onOld`: something may have changed since. */
export async function takeFirstWorkspaces(signal: AbortSignal, onOld?: () => void) {
  const asked = first
  first = undefined
  if (asked?.token !== accessTokenStore.get()) return
  signal.addEventListener('abort', () => asked.asking.abort())
  const known = await asked.answer.catch(() => undefined)
  if (performance.now() - asked.start > RECENT_MS) onOld?.()
  return known
}
